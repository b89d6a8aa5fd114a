/** Decodes an escaped text. One that isn't escaped correctly is returned as it is. */
export function decoded(text: string, decode = decodeURIComponent): string {
  try {
    return decode(text);
  } catch {
    return text;
  }
}
