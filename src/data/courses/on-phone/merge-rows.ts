/** How a list of the phone takes up what the server says. */
export interface MergeRules<Row> {
  readonly keyOf: (row: Row) => string | number;
  /** What the phone notes of a row that is new to it. */
  readonly fresh: Partial<Row>;
  /** The fields that are newer on the phone than at the server. */
  readonly newer: (before: Row) => readonly (keyof Row)[];
  /** What becomes of a row that the server didn't tell of; it stays unless this says otherwise. */
  readonly gone?: (row: Row) => Row;
}

/**
 * Joins one learner's rows on the phone with those of the server. Rows with the same key are
 * replaced, but fields that only the phone has stay.
 */
export function mergeRows<Row>(
  stored: readonly Row[],
  news: readonly Row[],
  { fresh, gone = (row) => row, keyOf, newer }: MergeRules<Row>,
): Row[] {
  const known = Map.groupBy(stored, keyOf);
  const told = Map.groupBy(news, keyOf);
  const merge = (key: string | number, row: Row): Row => {
    const [before] = known.get(key) ?? [];
    if (!before) return { ...fresh, ...row };
    const kept = newer(before).map((field) => [field, before[field]]);
    return { ...before, ...row, ...(Object.fromEntries(kept) as Partial<Row>) };
  };
  return [...new Set([...known.keys(), ...told.keys()])].flatMap((key) => {
    const rows = told.get(key);
    return rows ? rows.map((row) => merge(key, row)) : (known.get(key) ?? []).map(gone);
  });
}

/** Whether a row is still exactly one of these. */
export function among<Row>(rows: readonly Row[]): (row: Row) => boolean {
  const known = new Set(rows.map((row) => JSON.stringify(row)));
  return (row) => known.has(JSON.stringify(row));
}
