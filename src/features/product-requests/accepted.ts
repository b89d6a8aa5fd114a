import { type MonoTypeOperatorFunction, tap } from 'rxjs';
import { numberOf } from '#protocol/number-of';
import type { StatusReply } from '#protocol/product-requests/enquiries';

/** Whether the server says so; a reply without a status is good. */
export function isRefused(reply: Partial<StatusReply>): boolean {
  return numberOf(reply.Status ?? 1) === 0;
}

/** Makes a refusal a failure; replies that say nothing are good. */
export function accepted<
  Reply extends Partial<StatusReply> | null,
>(): MonoTypeOperatorFunction<Reply> {
  return tap((reply) => {
    if (reply && isRefused(reply)) throw new Error('The server has refused it');
  });
}
