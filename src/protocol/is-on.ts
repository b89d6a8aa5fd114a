const wordOf = (value: unknown) => String(value).trim().toLowerCase();

/** Whether a value means yes. Servers write that as a truth value, a number or a text. */
export function isOn(value: unknown): boolean {
  return ['true', '1', 'yes', 'y'].includes(wordOf(value));
}

/**
 * Whether a value means no. Missing values don't, so this is for what applies unless it is switched
 * off.
 */
export function isOff(value: unknown): boolean {
  return ['false', '0', 'no', 'n'].includes(wordOf(value));
}
