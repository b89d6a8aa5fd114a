import { perTenant } from '#demo-server/memory';
import type { Call } from '#demo-server/world';

interface Opening {
  readonly userID: number;
  readonly pathID: number;
}

/** Paths that others had opened before the demo began. */
const others: readonly Opening[] = [502, 509, 505, 502, 511, 502, 509].map((pathID) => ({
  userID: 0,
  pathID,
}));

/** Which user has opened which path, newest first. */
const openedOf = perTenant((): Opening[] => [...others]);

export function noteOpened({ account, tenant }: Call, pathID: number): void {
  if (account) openedOf(tenant).unshift({ userID: account.person.id, pathID });
}

/** The paths that the learner has opened last, each once. */
export function lastOpened({ account, tenant }: Call): number[] {
  const own = openedOf(tenant).filter(({ userID }) => userID === account?.person.id);
  return [...new Set(own.map(({ pathID }) => pathID))];
}

/** How often a path was opened, by anybody. */
export function viewsOf({ tenant }: Call, wanted: number): number {
  return openedOf(tenant).filter(({ pathID }) => pathID === wanted).length;
}
