/**
 * The heading in a name, which is its first text. Names join several by "|", and may be missing.
 */
export function headingOf(text = ''): string {
  return text.split('|')[0] ?? '';
}

/** The third text in a name, which strategies show; "" if there is none. */
export function strategyTextOf(text = ''): string {
  return text.split('|')[2] ?? '';
}
