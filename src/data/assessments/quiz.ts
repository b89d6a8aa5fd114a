import {
  type AnswerRecord,
  type AssessmentStatusRecord,
  type AttemptHistoryEntry,
  type DroppedOption,
  type OptionRecord,
  questionKinds,
  type QuestionRecord,
  type QuizConfigRecord,
  type QuizRecord,
  type SelectedOption,
} from '#protocol/assessments/quiz';
import { secondsToHms } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { shuffle } from '../shuffle';

/** The questions in the order in which the learner meets them. */
export interface Quiz {
  readonly id: number | string;
  readonly name: string;
  readonly config: QuizConfigRecord;
  readonly questions: readonly QuestionRecord[];
}

/** What is selected in a question; an empty one is no answer. */
export type Answer = readonly SelectedOption[];
/** By the question's place in the quiz, since ids may be missing. */
export type Answers = Readonly<Record<number, Answer>>;

export interface Score {
  readonly total: number;
  readonly marks: number;
  readonly answered: number;
  readonly correct: number;
  readonly wrong: number;
  /** The share of all marks; undefined when the questions carry none. */
  readonly percentage?: number;
  readonly status: AssessmentStatusRecord['status'];
}

type Random = () => number;

export function buildQuiz(record: QuizRecord, random: Random): Quiz {
  const { config = {}, id, name = '', questions = [] } = record;
  const mixed = isOn(config.shuffleQuestions) ? shuffle([...questions], random) : questions;
  return {
    id,
    name,
    config,
    questions: mixed.map((question) => {
      const options = question.options ?? [];
      const isMixed = isOn(config.shuffleOptions) && isOn(question.shuffleOptions ?? true);
      return { ...question, options: isMixed ? shuffle([...options], random) : options };
    }),
  };
}

/** Whether the question asks for things to be moved to targets. */
export function hasTargets({ questionTypeId: kind }: QuestionRecord): boolean {
  return kind === questionKinds.match || kind === questionKinds.group;
}

export function isTarget({ answer }: OptionRecord): boolean {
  return (answer ?? '') !== '';
}

/** Whether more than one click answers it. */
export function takesSeveral({ questionTypeId: kind }: QuestionRecord): boolean {
  return kind !== questionKinds.single && Object.values(questionKinds).some((one) => one === kind);
}

const same = (one: unknown, other: unknown) => String(one) === String(other);

/** A click on an option: it is the only one from now on, or its tick changes. */
export function choose(question: QuestionRecord, answer: Answer, { id }: OptionRecord): Answer {
  if (question.questionTypeId === questionKinds.single) return [{ id, otherValue: String(id) }];
  const others = answer.filter((one) => !same(one.id, id));
  return others.length < answer.length ? others : [...others, { id, otherValue: '' }];
}

/** The options in the learner's order, each with its place. */
export function arrange(options: readonly OptionRecord[]): Answer {
  return options.map(({ id }, i) => ({ id, otherValue: String(i + 1) }));
}

/** The options as the answer orders them, else as they came. */
export function arranged({ options }: QuestionRecord, answer: Answer): OptionRecord[] {
  const place = ({ id }: OptionRecord) =>
    Number(answer.find((one) => same(one.id, id))?.otherValue ?? 0);
  return (options ?? []).toSorted((one, other) => place(one) - place(other));
}

/** The ids of what lies in a target. */
export function droppedIn(answer: Answer, target: OptionRecord): readonly string[] {
  const { otherValue } = answer.find(({ id }) => same(id, target.id)) ?? {};
  return Array.isArray(otherValue)
    ? (otherValue as readonly DroppedOption[]).map(({ selectedId }) => String(selectedId))
    : [];
}

/** Whether an option may lie in several targets. */
export function sharesOptions({ columnType }: QuestionRecord): boolean {
  return columnType?.toLowerCase() === 'nonlinear';
}

/** Moves an option to a target, out of all others unless it may lie in several. */
export function drop(
  question: QuestionRecord,
  answer: Answer,
  moved: string,
  target: OptionRecord,
): Answer {
  const rest = sharesOptions(question) ? answer : takeBack(answer, moved);
  const there = droppedIn(rest, target);
  if (there.includes(moved)) return rest;
  const otherValue = [...there, moved].map((selectedId) => ({ selectedId }));
  return [...rest.filter(({ id }) => !same(id, target.id)), { id: target.id, otherValue }];
}

/** Takes an option out of a target, or out of all. Targets that hold nothing aren't selected. */
export function takeBack(answer: Answer, moved: string, target?: OptionRecord): Answer {
  return answer.flatMap((one) => {
    if (!Array.isArray(one.otherValue) || (target && !same(one.id, target.id))) return [one];
    const lying = one.otherValue as readonly DroppedOption[];
    const otherValue = lying.filter(({ selectedId }) => !same(selectedId, moved));
    return otherValue.length ? [{ ...one, otherValue }] : [];
  });
}

const idsIn = (text: unknown) =>
  String(text)
    .split(',')
    .map((id) => id.trim())
    .filter(Boolean);
const sameIDs = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((id) => other.includes(id));

/** Whether this option is as it should be: chosen or not, in its place, or with what belongs to it. */
export function isOptionRight(
  question: QuestionRecord,
  answer: Answer,
  option: OptionRecord,
): boolean {
  const selected = answer.find(({ id }) => same(id, option.id));
  if (hasTargets(question)) {
    return !isTarget(option) || sameIDs(droppedIn(answer, option), idsIn(option.answer));
  }
  if (question.questionTypeId === questionKinds.sequence) {
    return selected !== undefined && Number(selected.otherValue) === Number(option.answer);
  }
  // Whoever may choose only one needn't know all that are right.
  if (question.questionTypeId === questionKinds.single && !selected) return true;
  return Boolean(selected) === isOn(option.isAnswer);
}

/** Whether a question is answered right. An answer that is only partly right counts as wrong. */
export function isCorrect(question: QuestionRecord, answer: Answer = []): boolean {
  const options = question.options ?? [];
  return answer.length > 0 && options.every((option) => isOptionRight(question, answer, option));
}

export function isAnswered(answer: Answer | undefined): boolean {
  return Boolean(answer?.length);
}

/** Whether nothing is left to do: targets wait until as many entries are placed as belong there. */
export function isFinished(question: QuestionRecord, answer: Answer = []): boolean {
  if (!isAnswered(answer) || !hasTargets(question)) return isAnswered(answer);
  const options = question.options ?? [];
  const targets = options.filter(isTarget);
  const placed = new Set(targets.flatMap((target) => droppedIn(answer, target)));
  const wanted = new Set(targets.flatMap((target) => idsIn(target.answer)));
  // Only what can be moved: else nobody could ever finish.
  const movable = options.filter((one) => !isTarget(one) && wanted.has(String(one.id)));
  return placed.size >= movable.length;
}

const displayTypes = [
  'First Attempt Score',
  'Highest Score',
  'Latest Attempt Score',
  'Average Score',
];

export function scoreOf({ config, questions }: Quiz, answers: Answers): Score {
  let [total, marks, answered, correct] = [0, 0, 0, 0];
  questions.forEach((question, i) => {
    const own = numberOf(question.score);
    total += own;
    if (!isAnswered(answers[i])) return;
    answered++;
    if (!isCorrect(question, answers[i])) return;
    correct++;
    marks += own;
  });
  const percentage = total ? Math.round((marks / total) * 100) : undefined;
  const hasPassed = percentage !== undefined && percentage >= Number(config.passingScore);
  const isKnown = displayTypes.includes(config.scoreDisplayType ?? '');
  const status = !isKnown ? '' : hasPassed ? 'Completed' : 'Inprogress';
  return {
    ...{ total, marks, answered, correct, wrong: answered - correct, status },
    ...(percentage !== undefined && { percentage }),
  };
}

/** Earlier attempts, and this one. */
export function historyWith({ config }: Quiz, { marks }: Score): readonly AttemptHistoryEntry[] {
  const { attemptHistory: earlier } = config;
  const score = earlier ? marks : Math.round(marks);
  const own = { attemptId: 0, score, Lock: false, attempt: 2, status: '' };
  return [...(earlier ?? []), own];
}

/** The result as the server takes it. */
export function resultOf(
  quiz: Quiz,
  answers: Answers,
  { domainID, seconds }: { readonly domainID: string | number; readonly seconds: number },
): AssessmentStatusRecord {
  const { marks, status, total } = scoreOf(quiz, answers);
  return {
    answers: quiz.questions.flatMap(({ id }, i): AnswerRecord[] => {
      const answer = answers[i];
      return answer?.length ? [{ questionId: id, answered: true, selectedOptionID: answer }] : [];
    }),
    assessmentId: Number(quiz.id),
    status,
    score: marks,
    domainID,
    totalDuration: secondsToHms(seconds),
    outOfMark: total,
  };
}

/** Seconds that the learner has; nothing without a limit. */
export function limitOf({ config }: Quiz): number | undefined {
  const minutes = numberOf(config.duration);
  return isOn(config.showClock) && minutes > 0 ? minutes * 60 : undefined;
}

/** Whether one may go back to earlier questions. */
export function allowsBack({ config }: Quiz): boolean {
  return isOn(config.allowBack) && !isOn(config.autoMove);
}
