/** Of a course that plays in a window of its own, whatever becomes of the page that opened it. */
const lockOf = (courseID: number | string) => `playing/${courseID}`;

/** Says so until this window closes. */
export function sayPlaying(courseID: string): void {
  if (!('locks' in navigator)) return;
  const closed = new Promise<never>(() => undefined);
  void navigator.locks.request(lockOf(courseID), { mode: 'shared' }, () => closed);
}

export async function isPlaying(courseID: number | string): Promise<boolean> {
  if (!('locks' in navigator)) return false;
  return navigator.locks.request(lockOf(courseID), { ifAvailable: true }, (lock) => !lock);
}
