import { readChoices } from './answers';
import type { Question } from './questions';

/** A question with the section and slide where it stands. */
export interface PlacedQuestion {
  readonly question: Question;
  readonly section: number;
  readonly sectionCode: string;
  readonly slide: number;
}

export type AnswerOf = (code: string) => string;

/** The question that follows: the target of the chosen option, else the next one. */
export function following(all: readonly PlacedQuestion[], at: number, answerOf: AnswerOf): number {
  const question = all[at]?.question;
  const chosen = question ? readChoices(answerOf(question.code)) : [];
  const target = question?.options.find(({ jumpsTo, text }) => jumpsTo && chosen.includes(text));
  const place = target
    ? all.findIndex(
        ({ question: { code }, sectionCode }) =>
          code === target.jumpsTo || sectionCode === target.jumpsTo,
      )
    : -1;
  return place < 0 || place === at ? at + 1 : place; // the target may have been deleted
}

/** The places of all questions on the way that the answers lead. It ends where one leads back. */
export function wayThrough(
  all: readonly PlacedQuestion[],
  answerOf: AnswerOf,
): ReadonlySet<number> {
  const way = new Set<number>();
  for (let at = 0; at < all.length && !way.has(at);) {
    way.add(at);
    const next = following(all, at, answerOf);
    at = way.has(next) ? at + 1 : next;
  }
  return way;
}

/** The question that begins the next slide; undefined at the end of the form. */
export function nextSlide(
  all: readonly PlacedQuestion[],
  from: number,
  answerOf: AnswerOf,
): number | undefined {
  const isHere = (at: number) =>
    all[at]?.section === all[from]?.section && all[at]?.slide === all[from]?.slide;
  const seen = new Set<number>();
  let at = from;
  while (isHere(at) && !seen.has(at)) {
    seen.add(at);
    at = following(all, at, answerOf);
  }
  return at < all.length && !isHere(at) ? at : undefined;
}
