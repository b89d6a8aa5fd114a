/** Names join several texts by "|", and may be missing; the first is the heading. */
export function headingOf(text = ''): string {
  return text.split('|')[0] ?? '';
}

/** The third text, which strategies are known by; "" without one. */
export function strategyTextOf(text = ''): string {
  return text.split('|')[2] ?? '';
}
