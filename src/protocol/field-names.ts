/**
 * The names of all fields that any row has, in the rows' own order. Servers leave out what is empty:
 * a name that only a later row has stands behind the one that it follows there.
 */
export function fieldNames(rows: readonly object[]): string[] {
  const known = new Set<string>();
  const names: string[] = [];
  for (const row of rows) {
    let last = '';
    for (const name of Object.keys(row)) {
      if (!known.has(name)) {
        known.add(name);
        names.splice(names.indexOf(last) + 1, 0, name);
      }
      last = name;
    }
  }
  return names;
}
