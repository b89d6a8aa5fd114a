/** Puts the list itself into an order that nobody can foresee. */
export function shuffle<Entry>(entries: Entry[], random = Math.random): Entry[] {
  for (let last = entries.length - 1; last > 0; last--) {
    const drawn = Math.floor(random() * (last + 1));
    [entries[last], entries[drawn]] = [entries[drawn] as Entry, entries[last] as Entry];
  }
  return entries;
}
