import { questionTypes } from '#protocol/assessments/stored-questions';
import type { QuestionDraft } from './question-draft';

/** Whether two texts are the same. Empty ones don't count. */
export function hasTwins(texts: readonly string[]): boolean {
  const filled = texts.filter(Boolean);
  return new Set(filled).size < filled.length;
}

/** The text as learners see it: blanks alone are empty, unless a file stands beside them. */
const seen = (text: string, hasFile = false) => (text.trim() || hasFile ? text : '');

/** The faults in the options. A question without a type has no options yet. */
export function optionFaults(draft: QuestionDraft): string[] {
  if (!draft.questionType) return [];
  const { hasOptionFiles, options } = draft;
  const texts = options.map(({ file, text }) => seen(text, hasOptionFiles && Boolean(file)));
  const faults: string[] = [];
  if (texts.filter(Boolean).length < 2) faults.push('Please enter minimum 2 option.');
  else if (hasTwins(texts)) faults.push('Options are duplicate.');
  else faults.push(...missing(texts, 'Please enter the value of option No '));
  const isAnswered =
    draft.questionType !== questionTypes.normal || options.some(({ isRight }) => isRight);
  return isAnswered ? faults : [...faults, 'Please select minimmum one correct answer.'];
}

/** The faults in the targets. A single one may be empty. */
export function targetFaults({ targets }: QuestionDraft): string[] {
  const texts = targets.map(({ text }) => seen(text));
  if (texts.length < 2) return [];
  const faults = missing(texts, 'Please enter the value of right option No ');
  return hasTwins(texts) ? [...faults, 'Right options are duplicate.'] : faults;
}

const missing = (texts: readonly string[], message: string) =>
  texts.flatMap((text, i) => (text ? [] : [`${message}${i + 1}`]));

/** Whether a browser would hide a part of the text, since it looks like an unknown HTML tag. */
export function losesText(text: string): boolean {
  const rest = text.replace(/<\/?([a-z][a-z\d]*)\b[^<>]*>/gi, (tag, name: string) =>
    document.createElement(name) instanceof HTMLUnknownElement ? tag : '',
  );
  return /<[a-z/!?]/i.test(rest);
}
