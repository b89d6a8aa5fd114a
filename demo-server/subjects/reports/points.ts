import { perTenant } from '#demo-server/memory';
import type { Account, Tenant } from '#demo-server/world';
import type { PointMaster } from '#protocol/reports/points';

/** Points that somebody has earned for something. */
export interface Earned {
  readonly activity: number;
  readonly points: number;
  /** The day, as the service writes it: 2026-03-09T00:00:00. */
  readonly on: string;
}

/** Activities that earn points. One has no name any more. */
export const activities: readonly PointMaster[] = [
  { Point_UserMasterID: 1, Point_Title: 'Completed a course' },
  { Point_UserMasterID: 2, Point_Title: 'Passed an assessment' },
  { Point_UserMasterID: 3, Point_Title: 'Shared an idea' },
  { Point_UserMasterID: 4, Point_Title: '' },
];

const totalOf = ({ person }: Account) => 100 + ((person.id * 37) % 900);

/** The users who have points, with these. */
export const pointsOf = perTenant((tenant): ReadonlyMap<Account, readonly Earned[]> => {
  const busiest = [...tenant.accounts, ...tenant.staff]
    .slice(0, 40)
    .filter(({ isNewcomer, state }) => state === 'active' && !isNewcomer)
    .toSorted((one, other) => totalOf(other) - totalOf(one))
    .slice(0, 25);
  return new Map(busiest.map((account) => [account, earnedBy(account)]));
});

function earnedBy(account: Account): Earned[] {
  const total = totalOf(account);
  const [half, third] = [Math.floor(total / 2), Math.floor(total / 3)];
  return [half, third, total - half - third].map((points, i) => ({
    activity: i + 1,
    points,
    on: `2026-0${1 + ((account.person.id + i) % 9)}-15T00:00:00`,
  }));
}

export const sumOf = (earned: readonly Earned[]): number =>
  earned.reduce((sum, { points }) => sum + points, 0);

/** The points of these people. */
export function earnedByAll(tenant: Tenant, people: readonly Account[]): Earned[] {
  return people.flatMap((account) => pointsOf(tenant).get(account) ?? []);
}
