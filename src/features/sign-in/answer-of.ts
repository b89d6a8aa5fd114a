import { firstValueFrom, from, type ObservableInput, timeout } from 'rxjs';

/**
 * The reply to a request that the user waits for. For signed-in users, requests have no time limit,
 * since reports and uploads may take long.
 */
export function answerOf<Reply>(request: ObservableInput<Reply>): Promise<Reply> {
  return firstValueFrom(from(request).pipe(timeout(60_000)));
}
