import type { Say } from '#core/say';
import { textSeparator } from '#protocol/communication/packed-texts';
import type { TextLanguage } from '../language-texts/language-texts';

/** The texts of a language, by their places in the form. A single text has the place "". */
type Placed = Readonly<Record<string, string>>;

export interface OwnTexts {
  readonly needed: Placed;
  readonly free?: Placed;
}

/** A fault in a text. Its kind names the place, which the form then shows. */
export interface TextFault {
  readonly kind: string;
  readonly message: string;
}

/**
 * The first fault in a form's texts: a missing one, or one with a separator in it, which would mix
 * up the texts of all languages.
 */
export function textFault(
  texts: readonly OwnTexts[],
  languages: readonly TextLanguage[],
  say: Say,
): TextFault | undefined {
  const placesOf = (isWrong: (text: string) => boolean, all: readonly Placed[]) =>
    all.flatMap((own, at) => {
      const wrong = Object.entries(own).find(([, text]) => isWrong(text));
      return wrong ? [{ at, kind: [at, wrong[0]].filter((word) => word !== '').join('.') }] : [];
    });
  const split = placesOf(
    (text) => text.includes(textSeparator),
    texts.map(({ free, needed }) => ({ ...needed, ...free })),
  );
  if (split[0]) {
    const names = split.map(({ at }) => languages[at]?.name).join(', ');
    const message = say('TEXT_SPLITS', { names, sign: textSeparator });
    return { kind: split[0].kind, message };
  }
  const [gap] = placesOf(
    (text) => !text.trim(),
    texts.map(({ needed }) => needed),
  );
  return gap && { kind: gap.kind, message: 'TEXTS_MISSING' };
}
