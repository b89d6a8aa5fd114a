/** Numbers and ids come as numbers or as their digits; without one it is 0. */
export function numberOf(value: number | string | undefined): number {
  return Number(value ?? 0) || 0;
}
