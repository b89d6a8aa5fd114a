import { perTenant } from '#demo-server/memory';
import { type AssignedKind, assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import type { Account, Tenant } from '#demo-server/world';

/** Something that is assigned to a user. */
export interface Assigned {
  readonly kind: AssignedKind;
  readonly account: Account;
  readonly objectID: number;
}

const numbered = perTenant(() => ({ ids: new Map<string, number>(), all: [] as Assigned[] }));

/** The number of an assignment, which stays the same. */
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

/** The assignments of these users by user code, made by hand or by a rule. */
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
