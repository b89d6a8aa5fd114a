import { perTenant } from '#demo-server/memory';
import type { Call, Tenant } from '#demo-server/world';

/**
 * How much of a path is done, by learner and path. As with the real service, it changes only when a
 * page reports something.
 */
const sharesOf = perTenant(() => new Map<string, number>());

const keyOf = ({ account }: Pick<Call, 'account'>, pathID: number) =>
  `${account?.person.id} ${pathID}`;

export function shareOf(call: Pick<Call, 'account' | 'tenant'>, pathID: number): number {
  return sharesOf(call.tenant).get(keyOf(call, pathID)) ?? 0;
}

export function keepShare(
  call: Pick<Call, 'account' | 'tenant'>,
  pathID: number,
  done: number,
  all: number,
): void {
  sharesOf(call.tenant).set(keyOf(call, pathID), Math.round((done / all) * 100));
}

export function forgetShare(tenant: Tenant, userID: number, pathID: number): void {
  sharesOf(tenant).delete(`${userID} ${pathID}`);
}
