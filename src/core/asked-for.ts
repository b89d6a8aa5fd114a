import { firstValueFrom, type Observable } from 'rxjs';

/** Whether something is being asked for now, and not told or changed. */
let isAsking = false;

/** Requests that begin in `act` want data: words in its place are a failure there. */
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

/** Data that an action needs once, judged as by `load`; null when there is none. */
export function ask<Reply>(request: Observable<Reply>): Promise<Reply | null> {
  return askFor(() => firstValueFrom(request));
}
