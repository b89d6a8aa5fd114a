import { settingNames } from '#protocol/product-requests/forms';
import type { Question } from './questions';

/** A fault in an answer: the text's key and its values. */
export interface AnswerFault {
  readonly text: string;
  readonly values?: Readonly<Record<string, string | number>>;
}

const digit = /\p{Nd}/u;

/** The chosen options of an answer, which is a JSON list. Any other text is a single option. */
export function readChoices(answer: string): readonly string[] {
  const list = parse(answer);
  if (Array.isArray(list)) return list.map(String);
  return answer ? [answer] : [];
}

export function writeChoices(choices: readonly string[]): string {
  return choices.length ? JSON.stringify(choices) : '';
}

/** The numbers of an answer with dimensions, by option. It is stored as a JSON object. */
export function readSizes(answer: string): Readonly<Record<string, number>> {
  const sizes = parse(answer);
  if (typeof sizes !== 'object' || sizes === null || Array.isArray(sizes)) return {};
  const numbers = Object.entries(sizes).map(([name, size]) => [name, Number(size)] as const);
  return Object.fromEntries(numbers.filter(([, size]) => Number.isFinite(size)));
}

export function writeSizes(sizes: Readonly<Record<string, number>>): string {
  return Object.keys(sizes).length ? JSON.stringify(sizes) : '';
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function isEmail(text: string): boolean {
  return /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim());
}

/** The fault in an answer; undefined if it is right. Only mandatory questions need one. */
export function faultIn(
  { isMandatory, kind, options, settings }: Question,
  answer: string,
  isNeeded = isMandatory,
): AnswerFault | undefined {
  if (!answer.trim()) return isNeeded ? { text: 'FIELD_MISSING' } : undefined;
  if (kind === 'email' && !isEmail(answer)) return { text: 'ANSWER_NO_EMAIL' };
  // People add an extension in words, and any sign between the digits.
  if (kind === 'phone' && !/(\p{Nd}\P{Nd}*){3}/u.test(answer)) return { text: 'ANSWER_NO_PHONE' };
  if (kind === 'sizes' && isNeeded && options.some(({ text }) => !(text in readSizes(answer)))) {
    return { text: 'FIELD_MISSING' };
  }
  return kind === 'text' || kind === 'words' ? faultInText(settings, answer) : undefined;
}

/**
 * The fault in a text: its length, or its characters if only letters or only digits are allowed.
 */
function faultInText(settings: Question['settings'], answer: string): AnswerFault | undefined {
  const { alphabetical, longest, numerical, shortest } = settingNames;
  const [wantsLetters, wantsDigits] = [settings.has(alphabetical), settings.has(numerical)];
  const length = Array.from(answer).length;
  const least = Number(settings.get(shortest)) || 0;
  const most = Number(settings.get(longest)) || Infinity;
  if (wantsLetters && !wantsDigits && digit.test(answer)) return { text: 'ANSWER_NO_DIGITS' };
  if (wantsDigits && !wantsLetters && !/^[\p{Nd}\s]*$/u.test(answer)) {
    return { text: 'NO_NUMBER' };
  }
  if (length < least) return { text: 'ANSWER_TOO_SHORT', values: { count: least } };
  return length > most ? { text: 'ANSWER_TOO_LONG', values: { count: most } } : undefined;
}
