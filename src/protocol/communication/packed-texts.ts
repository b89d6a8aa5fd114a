/** The separator between the texts of different languages. No text may contain it. */
export const textSeparator = '#)-!^';

/** Joins the texts of all languages, in the order of the languages. */
export function packTexts(texts: readonly string[]): string {
  return texts.join(textSeparator);
}

/** The texts by language id. Languages without a text get "". */
export function unpackTexts(languageIDs: string, packed: string): ReadonlyMap<number, string> {
  const texts = packed.split(textSeparator);
  return new Map(
    languageIDs
      .split(',')
      .filter((id) => id.trim())
      .map((id, i) => [Number(id), texts[i] ?? '']),
  );
}
