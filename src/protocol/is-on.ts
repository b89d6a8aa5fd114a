const wordOf = (value: unknown) => String(value).trim().toLowerCase();

/** Servers write truths as such, as numbers and as texts. */
export function isOn(value: unknown): boolean {
  return ['true', '1', 'yes', 'y'].includes(wordOf(value));
}

/** Whether it says no. Nothing says nothing: this is for what holds unless it is denied. */
export function isOff(value: unknown): boolean {
  return ['false', '0', 'no', 'n'].includes(wordOf(value));
}
