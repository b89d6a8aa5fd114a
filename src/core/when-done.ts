import { firstValueFrom, type Observable } from 'rxjs';
import { replyText } from '#protocol/reply-text';
import { isRefused } from '#protocol/says-no';

/**
 * Sends a request whose reply isn't shown to anybody, and fails if the server refuses it in words.
 */
export async function whenDone<Reply>(request: Observable<Reply>): Promise<Reply | undefined> {
  const reply = await firstValueFrom(request, { defaultValue: undefined });
  if (isRefused(reply)) throw new Error(replyText(reply) || 'The server has refused it');
  return reply;
}
