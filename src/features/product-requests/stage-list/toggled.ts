/** The set without the entry if it was there, else with it. */
export function toggled<Entry>(all: ReadonlySet<Entry>, entry: Entry): ReadonlySet<Entry> {
  const changed = new Set(all);
  if (!changed.delete(entry)) changed.add(entry);
  return changed;
}
