import { perTenant } from '#demo-server/memory';
import { earnedBadges } from '#demo-server/subjects/community/badge-awards';
import type { Call, Subject } from '#demo-server/world';
import { badgeAnimation } from '#protocol/community/paths';

/** Badges on which their owners were congratulated, as "user badge". */
const seenOf = perTenant(() => new Set<string>());

/** Returns the badges that the caller hasn't seen yet, or marks these as seen. */
function newBadges({ account, query, tenant }: Call): unknown {
  if (!account) return [];
  const seen = seenOf(tenant);
  const keyOf = (badge: string) => `${account.person.id} ${badge}`;
  const unseen = earnedBadges(tenant, account).filter((one) => !seen.has(keyOf(one.BadgeName)));
  if (query.get('Action') !== 'POST') return unseen;
  for (const { BadgeName } of unseen) seen.add(keyOf(BadgeName));
  return 'SUCCESS';
}

export const badgeNews: Subject = { users: { [`GET ${badgeAnimation.getBadges}`]: newBadges } };
