/** Names join several texts by "|"; the first is the heading. */
export function headingOf(text: string): string {
  return text.split('|')[0] ?? '';
}

/** The third text, which strategies are known by; "" without one. */
export function strategyTextOf(text: string): string {
  return text.split('|')[2] ?? '';
}
