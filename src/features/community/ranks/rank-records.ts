import type { ReplyTable } from '#core/reply-table';
import type { RankConfigurationRecord, RankKind } from '#protocol/community/ranks';

/** The masters that somebody has chosen and not saved yet, by kind. */
export type PendingRanks = Readonly<Partial<Record<RankKind, RankConfigurationRecord>>>;

/** Requests go out in this order. */
export const rankKinds: readonly RankKind[] = ['RankConfigure', 'RankList'];

export const rankReplies: ReplyTable = {
  RANKCONFIGURED: { type: 'success', text: 'Rank Added Successfully.', keep: true },
  RANKCONFIGUREUPDATED: { type: 'success', text: 'Rank Updated Successfully.', keep: true },
  ALREADYEXISTS: { type: 'error', text: 'Rank Already Exist.', keep: true },
};

/** A stored record is only one: of two choices for it the last counts. */
export function withRank(
  pending: PendingRanks,
  kind: RankKind,
  record: RankConfigurationRecord,
): PendingRanks {
  return { ...(Number(record.Ref_RankConfigure_ID) ? {} : pending), [kind]: record };
}
