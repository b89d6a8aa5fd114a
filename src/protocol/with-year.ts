/** Many tenants write the year themselves. */
export function withYear(text: string): string {
  const year = String(new Date().getFullYear());
  return !text || text.includes(year) ? text : `${text} ${year}`;
}
