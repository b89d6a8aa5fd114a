import type { ReplyTable } from '#core/reply-table';
import type { RankConfigurationRecord, RankKind } from '#protocol/community/ranks';

/** Chosen masters that aren't saved yet, by the kind of ranking. */
export type PendingRanks = Readonly<Partial<Record<RankKind, RankConfigurationRecord>>>;

/** The kinds of rankings, in the order in which they are saved. */
export const rankKinds: readonly RankKind[] = ['RankConfigure', 'RankList'];

export const rankReplies: ReplyTable = {
  RANKCONFIGURED: { type: 'success', text: 'Rank Added Successfully.', keep: true },
  RANKCONFIGUREUPDATED: { type: 'success', text: 'Rank Updated Successfully.', keep: true },
  ALREADYEXISTS: { type: 'error', text: 'Rank Already Exist.', keep: true },
};

/** Adds a choice. For a stored record only the last choice counts. */
export function withRank(
  pending: PendingRanks,
  kind: RankKind,
  record: RankConfigurationRecord,
): PendingRanks {
  return { ...(Number(record.Ref_RankConfigure_ID) ? {} : pending), [kind]: record };
}
