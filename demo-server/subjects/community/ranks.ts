/*
 * Holds a list of rank rows for each tenant and lets administrators read and change it. `ranksOf`
 * starts the list with two rows, and `save` alters that same array in place, so `rankedMaster` and
 * the GET reply see what was saved. The one page in `pages` is listed for the subject and also
 * given to `onPages` for the rights to view and edit.
 */
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Call, Subject, Tenant } from '#demo-server/world';
import { Servers } from '#protocol/community/paths';
import type { RankConfigurationRecord } from '#protocol/community/ranks';

const pages = [page('rankingmanagement', 'Badges', 'Rankings')];

/** The user masters by which people are ranked. */
export const ranksOf = perTenant(({ domainID }): RankConfigurationRecord[] =>
  ['RankConfigure', 'RankList'].map((ConfigureAndRankList, i) => ({
    DomainID: domainID,
    Ref_RankConfigure_ID: i + 1,
    UserMaster: 'Department',
    Ref_UserMaster_ID: 3,
    ConfigureAndRankList,
  })),
);

/** The user master by which the home page groups people. */
export const rankedMaster = (tenant: Tenant): string =>
  ranksOf(tenant).findLast((one) => one.ConfigureAndRankList === 'RankList')?.UserMaster ??
  'Department';

/**
 * A missing or unknown id matches no row, so the record is added under a new id.
 */
function save({ body, tenant }: Call): string {
  const sent = body as RankConfigurationRecord;
  const ranks = ranksOf(tenant);
  const id = Number(sent.Ref_RankConfigure_ID);
  // The row being saved is left out, so saving it unchanged is no clash. With the first rows, a
  // new `RankList` for master 3 is refused because row 2 has it. Master ids are compared as text,
  // so 3 equals "3".
  const isTaken = ranks.some(
    (one) =>
      one.Ref_RankConfigure_ID !== id &&
      one.ConfigureAndRankList === sent.ConfigureAndRankList &&
      String(one.Ref_UserMaster_ID) === String(sent.Ref_UserMaster_ID),
  );
  if (isTaken) return 'ALREADYEXISTS';
  const { configuredrop: _, ranklist: __, ...record } = sent;
  const place = ranks.findIndex((one) => one.Ref_RankConfigure_ID === id);
  if (place >= 0) {
    ranks[place] = record;
    return 'RANKCONFIGUREUPDATED';
  }
  // The 0 keeps `Math.max` from returning -Infinity for an empty list, whose first id is then 1.
  // After ids 1 and 2 comes 3.
  const last = Math.max(0, ...ranks.map((one) => Number(one.Ref_RankConfigure_ID)));
  ranks.push({ ...record, Ref_RankConfigure_ID: last + 1 });
  return 'RANKCONFIGURED';
}

export const ranks: Subject = {
  pages,
  administrators: {
    [`GET ${Servers.UserMaster}`]: onPages('view', pages, ({ tenant }) =>
      mastersOf(tenant).map(({ KeyID, KeyName }) => ({
        ref_UserMaster_ID: KeyID,
        userMasterName: KeyName,
      })),
    ),
    [`GET ${Servers.RankConfiguration}`]: onPages('view', pages, ({ tenant }) => ranksOf(tenant)),
    [`POST ${Servers.addRank}`]: onPages('edit', pages, save),
  },
};
