import type { Say } from '#core/say';

/** A row's id, and what its list calls it. */
export type NamedRow = readonly [id: number | string, name: string | null | undefined];

/** The names of rows whose ids a reply tells, joined by ","; what no row has stays an id. */
export function namesIn(ids: number | string | undefined, rows: readonly NamedRow[]): string {
  const names = new Map(rows.map(([id, name]) => [String(id), name]));
  const found = String(ids ?? '').split(',');
  return found.map((id) => names.get(id.trim()) || id.trim()).join(', ');
}

/** What a question calls these rows: the first by their names, the others by their number. */
export function firstNames<Row>(
  rows: readonly Row[],
  nameOf: (row: Row) => string,
  say: Say,
  most = 10,
): string {
  const names = rows.slice(0, most).map(nameOf);
  const others = rows.length - names.length;
  return [...names, ...(others ? [say('AND_MORE', { count: others })] : [])].join(', ');
}
