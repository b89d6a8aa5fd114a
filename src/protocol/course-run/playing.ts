/** Of a course that plays, whatever becomes of the page that opened it. */
const lockOf = (courseID: number | string) => `playing/${courseID}`;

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
