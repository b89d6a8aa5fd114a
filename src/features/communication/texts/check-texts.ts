import type { Say } from '#core/say';
import { textSeparator } from '#protocol/communication/packed-texts';
import type { TextLanguage } from '../language-texts/language-texts';

/**
 * What is wrong with a form's texts, given by language: a gap, or what would shift the texts of all
 * languages behind it.
 */
export function textFault(
  texts: readonly { readonly needed: readonly string[]; readonly free?: readonly string[] }[],
  languages: readonly TextLanguage[],
  say: Say,
): { kind: string; message: string } | undefined {
  const split = languages.filter((_, i) => {
    const { free = [], needed } = texts[i] ?? { needed: [] };
    return [...needed, ...free].some((text) => text.includes(textSeparator));
  });
  if (split.length) {
    const names = split.map(({ name }) => name).join(', ');
    return { kind: 'split', message: say('TEXT_SPLITS', { names, sign: textSeparator }) };
  }
  const hasGaps = texts.some(({ needed }) => needed.some((text) => !text.trim()));
  return hasGaps ? { kind: 'required', message: 'TEXTS_MISSING' } : undefined;
}
