/** A row's id, and what its list calls it. */
export type NamedRow = readonly [id: number | string, name: string | null | undefined];

/** The names of rows whose ids a reply tells, joined by ","; what no row has stays an id. */
export function namesIn(ids: number | string | undefined, rows: readonly NamedRow[]): string {
  const names = new Map(rows.map(([id, name]) => [String(id), name]));
  const found = String(ids ?? '').split(',');
  return found.map((id) => names.get(id.trim()) || id.trim()).join(', ');
}
