/** True while `askFor` runs: requests that begin now want data, and don't change anything. */
let isAsking = false;

/**
 * Marks the requests that begin within `ask` as wanting data. If the server answers them with a
 * refusal in words, `ApiService` lets them fail.
 */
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
