/** The number in a reply, where it may be a text; 0 if there is none. */
export function numberOf(value: number | string | undefined): number {
  return Number(value ?? 0) || 0;
}
