import { firstValueFrom, type Observable } from 'rxjs';
import { replyText } from '#protocol/reply-text';
import { isRefused } from '#protocol/says-no';

/** The reply of a save whose words nobody shows. One that says no is a failure like any other. */
export async function whenDone<Reply>(request: Observable<Reply>): Promise<Reply | undefined> {
  const reply = await firstValueFrom(request, { defaultValue: undefined });
  if (isRefused(reply)) throw new Error(replyText(reply) || 'The server has refused it');
  return reply;
}
