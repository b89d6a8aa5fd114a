/**
 * How the names of locks begin that a course's window holds while it plays. Other windows see them,
 * also when the page that opened the course has closed.
 */
const start = 'playing/';
const lockOf = (courseID: number | string) => start + String(courseID);

/**
 * Tells all windows that a course plays, until this one closes or the returned function is called.
 */
export function sayPlaying(courseID: number | string): () => void {
  let end: () => void = () => undefined;
  const ended = new Promise<void>((resolve) => (end = resolve));
  if ('locks' in navigator) {
    void navigator.locks.request(lockOf(courseID), { mode: 'shared' }, () => ended);
  }
  return end;
}

/** Only looks: whoever took the lock to try it would pass for a window himself meanwhile. */
export async function isPlaying(courseID: number | string): Promise<boolean> {
  return (await playing()).includes(lockOf(courseID));
}

/** A promise for each course that now plays in any window, which resolves when it has ended. */
export async function endsOfPlaying(): Promise<readonly Promise<void>[]> {
  return (await playing()).map((name) => navigator.locks.request(name, () => undefined));
}

/** The names of the locks that windows hold or wait for, each once. */
async function playing(): Promise<readonly string[]> {
  if (!('locks' in navigator)) return [];
  const { held = [], pending = [] } = await navigator.locks.query();
  // Whoever waits for an end holds the lock for a moment, too, but alone.
  const shared = [...held, ...pending].filter(({ mode }) => mode === 'shared');
  const names = new Set(shared.map(({ name = '' }) => name));
  return [...names].filter((name) => name.startsWith(start));
}
