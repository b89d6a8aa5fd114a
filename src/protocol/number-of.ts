/** A score as a number, also where a course writes a decimal comma. */
export function scoreOf(score: number | string | null | undefined): number {
  return Number(String(score ?? '').replace(',', '.'));
}

/** The number in a reply, where it may be a text; 0 if there is none. */
export function numberOf(value: number | string | undefined): number {
  return Number(value ?? 0) || 0;
}
