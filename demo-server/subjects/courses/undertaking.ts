/*
 * Records who has accepted the undertaking. The set holds account objects, so accepting twice
 * changes nothing, and a call without an account stores nothing.
 */
import { perTenant } from '#demo-server/memory';
import type { Account, Subject } from '#demo-server/world';
import { Undertaking } from '#protocol/courses/undertaking';

/** The users who have accepted the undertaking. */
export const undertakingsOf = perTenant(() => new Set<Account>());

export const undertaking: Subject = {
  users: {
    [`POST ${Undertaking.setUndertaking}`]: ({ account, tenant }) => {
      if (account) undertakingsOf(tenant).add(account);
      return 'SUCCESS';
    },
  },
};
