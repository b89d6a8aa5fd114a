import { type MonoTypeOperatorFunction, tap } from 'rxjs';
import { numberOf } from '#protocol/number-of';
import type { StatusReply } from '#protocol/product-requests/enquiries';

/** Makes a refusal a failure; replies that say nothing are good. */
export function accepted<
  Reply extends Partial<StatusReply> | null,
>(): MonoTypeOperatorFunction<Reply> {
  return tap((reply) => {
    if (reply && numberOf(reply.Status ?? 1) === 0) throw new Error('The server has refused it');
  });
}
