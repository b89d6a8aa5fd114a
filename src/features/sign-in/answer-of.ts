import { firstValueFrom, from, type ObservableInput, timeout } from 'rxjs';

/**
 * The answer to a request that somebody waits for. For signed-in users no request ends by itself,
 * since reports and uploads may take long.
 */
export function answerOf<Reply>(request: ObservableInput<Reply>): Promise<Reply> {
  return firstValueFrom(from(request).pipe(timeout(60_000)));
}
