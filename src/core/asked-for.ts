/** Whether something is being asked for now, and not told or changed. */
let isAsking = false;

/** Requests that begin in `ask` want data: words that say no in its place are a failure there. */
export function askFor<Result>(ask: () => Result): Result {
  const before = isAsking;
  isAsking = true;
  try {
    return ask();
  } finally {
    isAsking = before;
  }
}

export const isAskedFor = (): boolean => isAsking;
