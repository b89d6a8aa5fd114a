import type { OptionRecord, QuestionRecord } from '#protocol/assessments/quiz';
import { questionKinds } from '#protocol/assessments/quiz';

/** What a question may have beside its text and options. */
export type More = Partial<Pick<QuestionRecord, 'attachment' | 'questionimage' | 'score'>>;
/** The text of an option, or text and picture. */
type Text = string | readonly [name: string, picture: string];

const named = (id: number, text: Text): OptionRecord =>
  typeof text === 'string'
    ? { id, name: text }
    : { id, name: text[0], image: `/assets/demo/${text[1]}.svg` };

/** The id of an option, which is made of the question's. */
const idOf = (question: number, place: number) => question * 100 + place + 1;

/** A question with a single right answer, which stands first. */
export function one(id: number, name: string, texts: readonly Text[], more: More = {}) {
  const options = texts.map((text, i) => ({ ...named(idOf(id, i), text), isAnswer: i === 0 }));
  return question(id, questionKinds.single, name, options, more);
}

export function several(
  id: number,
  name: string,
  { right, wrong }: { readonly right: readonly Text[]; readonly wrong: readonly Text[] },
  more: More = {},
) {
  const options = [...right, ...wrong].map((text, i) => ({
    ...named(idOf(id, i), text),
    isAnswer: i < right.length ? 1 : 0,
  }));
  return question(id, questionKinds.several, name, options, more);
}

/** A question that asks for the right order, in which the texts stand here. */
export function order(id: number, name: string, texts: readonly Text[], more: More = {}) {
  const options = texts.map((text, i) => ({ ...named(idOf(id, i), text), answer: String(i + 1) }));
  return question(id, questionKinds.sequence, name, options, more);
}

/** A question that sorts texts below targets. A text that belongs to several is one option. */
export function sort(
  id: number,
  name: string,
  targets: Readonly<Record<string, readonly string[]>>,
  more: More & { readonly isMatch?: boolean } = {},
) {
  const moved = [...new Set(Object.values(targets).flat())];
  const places = Object.entries(targets).map(([target, own], i) => ({
    id: idOf(id, i),
    name: target,
    answer: own.map((text) => idOf(id, 50 + moved.indexOf(text))).join(', '),
  }));
  const rest = moved.map((text, i) => ({ id: String(idOf(id, 50 + i)), name: text }));
  const { isMatch, ...fields } = more;
  const kind = isMatch ? questionKinds.match : questionKinds.group;
  const isShared = moved.length < Object.values(targets).flat().length;
  const made = question(id, kind, name, [...places, ...rest], fields);
  return { ...made, columnType: isShared ? 'Nonlinear' : 'Linear' };
}

function question(
  id: number,
  questionTypeId: number,
  name: string,
  options: readonly OptionRecord[],
  more: More,
): QuestionRecord {
  return { id, questionTypeId, name, options, score: '1', ...more };
}
