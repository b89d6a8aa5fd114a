import { perTenant } from '#demo-server/memory';
import { type AssignedKind, assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import type { Account, Tenant } from '#demo-server/world';

/** Something that a user has to learn. */
export interface Assigned {
  readonly kind: AssignedKind;
  readonly account: Account;
  readonly objectID: number;
}

const numbered = perTenant(() => ({ ids: new Map<string, number>(), all: [] as Assigned[] }));

/** Each assignment has a number of its own, which it keeps. */
export function assignmentID(tenant: Tenant, assigned: Assigned): number {
  const { all, ids } = numbered(tenant);
  const key = `${assigned.kind} ${assigned.account.person.id} ${assigned.objectID}`;
  const id = ids.get(key) ?? 90_000 + all.push(assigned);
  ids.set(key, id);
  return id;
}

export function assignmentAt(tenant: Tenant, id: unknown): Assigned | undefined {
  return numbered(tenant).all[Number(id) - 90_001];
}

/** What has been assigned to each of these users by hand or by a rule, by the user's code. */
export function givenTo(
  tenant: Tenant,
  users: readonly Account[],
  kind: AssignedKind,
): ReadonlyMap<string, Set<number>> {
  const given = new Map(users.map(({ person }) => [person.UserCode, new Set<number>()]));
  for (const assignment of assignmentsOf(tenant)) {
    const [code, id] = assignment.split(` ${kind} `);
    if (id) given.get(code ?? '')?.add(Number(id));
  }
  return given;
}
