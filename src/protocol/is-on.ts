/** Servers write truths as such, as numbers and as texts. */
export function isOn(value: unknown): boolean {
  return ['true', '1', 'yes'].includes(String(value).trim().toLowerCase());
}
