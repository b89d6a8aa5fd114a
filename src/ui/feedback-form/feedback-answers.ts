import { isOn } from '#protocol/is-on';
import type { FeedbackQuestion } from '#protocol/surveys/feedback';

/** An answer: the id of a choice, or what was typed; undefined where nobody has answered. */
export type Answer = string | undefined;

export interface AskedQuestion {
  /** The question's place in the form, by which its answer is known. */
  readonly at: number;
  readonly id: number | string;
  readonly text: string;
  readonly isChoice: boolean;
  readonly isNeeded: boolean;
}

/** Questions that stand below one heading. */
export interface QuestionGroup {
  readonly title: string;
  readonly questions: readonly AskedQuestion[];
}

/** The form's questions in their order; a heading shows where it differs from the last one. */
export function groupQuestions(form: readonly FeedbackQuestion[]): QuestionGroup[] {
  const groups: { title: string; questions: AskedQuestion[] }[] = [];
  for (const [at, question] of form.entries()) {
    const title = question.Feedback_CategoryName ?? '';
    const isChoice = question.QuestionType === 'Objective';
    const asked = {
      at,
      id: question.Ref_CQM_ID,
      text: question.Feedback_Question ?? '',
      isChoice,
      isNeeded: isChoice || isOn(question.IsMandatory),
    };
    const last = groups.at(-1);
    if (last?.title === title) last.questions.push(asked);
    else groups.push({ title, questions: [asked] });
  }
  return groups;
}

/** What separates answers is written so, and whatever would then read like that. */
const escapes: Readonly<Record<string, string>> = { '#': '%23', '|': '%7C', '%': '%25' };

/** The server's two texts of answers; a question in words that nobody touched has 0. */
export function answerTexts(
  questions: readonly AskedQuestion[],
  answers: readonly Answer[],
): { ratingValue: string; answerText: string } {
  const join = (isChoice: boolean) =>
    questions
      .filter((question) => question.isChoice === isChoice)
      .map(({ at, id }) => `${id}#${escapeAnswer(answers[at] ?? '0')}#|`)
      .join('');
  return { ratingValue: join(true), answerText: join(false) };
}

function escapeAnswer(text: string): string {
  return text.replace(/[#|]|%(?=23|25|7C)/g, (mark) => escapes[mark] ?? mark);
}
