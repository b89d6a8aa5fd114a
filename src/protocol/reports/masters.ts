import type { MasterFilterGroup } from '#protocol/reports/paths';

/** A master as the server sends it; one without values may lack their list. */
export type MasterReply = Omit<MasterFilterGroup, 'FilterCol'> & {
  readonly FilterCol?: MasterFilterGroup['FilterCol'] | null;
};

export function readMasters(reply: readonly MasterReply[] | null): MasterFilterGroup[] {
  return (reply ?? []).map((master) => ({ ...master, FilterCol: master.FilterCol ?? [] }));
}
