/** Stands between the texts of different languages, so no text may hold it. */
export const textSeparator = '#)-!^';

/** The texts of all languages as one, in the order of the languages. */
export function packTexts(texts: readonly string[]): string {
  return texts.join(textSeparator);
}

/** The texts by language; ids without a text have an empty one. */
export function unpackTexts(languageIDs: string, packed: string): ReadonlyMap<number, string> {
  const texts = packed.split(textSeparator);
  return new Map(
    languageIDs
      .split(',')
      .filter((id) => id.trim())
      .map((id, i) => [Number(id), texts[i] ?? '']),
  );
}
