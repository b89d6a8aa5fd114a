/** The set with the entry, or without it if it was there. */
export function toggled<Entry>(all: ReadonlySet<Entry>, entry: Entry): ReadonlySet<Entry> {
  const changed = new Set(all);
  if (!changed.delete(entry)) changed.add(entry);
  return changed;
}
