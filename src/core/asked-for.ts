import { firstValueFrom, type Observable } from 'rxjs';
import { cutQueries } from '#protocol/page-address';
import { lastingReason, NotThere } from './refusal';

/** True while `askFor` runs: requests that begin now want data, and don't change anything. */
let isAsking = false;

/**
 * Marks the requests that begin within `act`, before its first `await`, as wanting data. If the
 * server answers them with a refusal in words, `ApiService` lets them fail.
 */
export function askFor<Result>(act: () => Result): Result {
  const before = isAsking;
  isAsking = true;
  try {
    return act();
  } finally {
    isAsking = before;
  }
}

export const isAskedFor = (): boolean => isAsking;

/**
 * Data that an action needs once, judged as by `load`; null when there is none. What the server
 * can't find any more fails as `NotThere`, which tells the user so.
 */
export function ask<Reply>(request: Observable<Reply>): Promise<Reply | null> {
  return askFor(() => firstValueFrom(request)).catch((error: unknown) => {
    const { message = '' } = Object(error) as Partial<Error>;
    throw lastingReason(error) === 'NOT_THERE' ? new NotThere(cutQueries(message)) : error;
  });
}
