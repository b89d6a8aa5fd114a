/**
 * The text with the current year behind it, unless it has that: many tenants write it themselves.
 */
export function withYear(text: string): string {
  const year = String(new Date().getFullYear());
  return !text || text.includes(year) ? text : `${text} ${year}`;
}
