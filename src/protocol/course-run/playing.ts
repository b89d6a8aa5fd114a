/** Of a course that plays, whatever becomes of the page that opened it. */
const start = 'playing/';
const lockOf = (courseID: number | string) => start + String(courseID);

/** Says so until this window closes, or the returned function is called. */
export function sayPlaying(courseID: number | string): () => void {
  let end: () => void = () => undefined;
  const ended = new Promise<void>((resolve) => (end = resolve));
  if ('locks' in navigator) {
    void navigator.locks.request(lockOf(courseID), { mode: 'shared' }, () => ended);
  }
  return end;
}

export async function isPlaying(courseID: number | string): Promise<boolean> {
  if (!('locks' in navigator)) return false;
  return navigator.locks.request(lockOf(courseID), { ifAvailable: true }, (lock) => !lock);
}

/** One for each course that plays now in any window; it resolves when nobody plays that any more. */
export async function endsOfPlaying(): Promise<readonly Promise<void>[]> {
  if (!('locks' in navigator)) return [];
  const { held = [] } = await navigator.locks.query();
  const names = new Set(held.map(({ name = '' }) => name));
  return [...names]
    .filter((name) => name.startsWith(start))
    .map((name) => navigator.locks.request(name, () => undefined));
}
