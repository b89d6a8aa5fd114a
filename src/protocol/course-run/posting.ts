/** Progress is posted as often as this at once; then single posts follow after growing pauses. */
export const tries = 11;

const pauses = [1, 2, 4, 8, 15, 30];

/** Milliseconds until the next post, after so many refusals in a row. */
export function pauseAfter(refusals: number): number {
  if (refusals < tries) return 0;
  return (pauses[refusals - tries] ?? 30) * 60_000;
}

const lines = new Map<string, Promise<unknown>>();

/**
 * Posts of one attempt never overtake each other, from whichever window they come. Without the
 * browser's locks, which plain http lacks, that holds within each window.
 */
export async function alone<Result>(attempt: string, post: () => Promise<Result>): Promise<Result> {
  const name = `progress of attempt ${attempt}`;
  // Missing on plain http, whatever the types say.
  const locks = navigator.locks as LockManager | undefined;
  if (locks) return locks.request(name, post);
  const mine = (lines.get(name) ?? Promise.resolve()).then(post, post);
  lines.set(
    name,
    mine.catch(() => undefined),
  );
  return mine;
}
