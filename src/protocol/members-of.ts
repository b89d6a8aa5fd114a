/**
 * The names of all members that any row has, in the rows' own order. Where replies leave out what is
 * empty, the first row may lack some: these stand behind the one that they follow in a later row.
 */
export function membersOf(rows: readonly object[]): string[] {
  const known = new Set<string>();
  const members: string[] = [];
  for (const row of rows) {
    let last = '';
    for (const name of Object.keys(row)) {
      if (!known.has(name)) {
        known.add(name);
        members.splice(members.indexOf(last) + 1, 0, name);
      }
      last = name;
    }
  }
  return members;
}
