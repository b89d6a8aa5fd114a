import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';

/** A user master as the server sends it. Names and the list of values may be missing. */
export type MasterReply = Omit<MasterFilterGroup, 'FilterCol' | 'KeyName'> & {
  readonly KeyName?: string | null;
  readonly FilterCol?:
    | readonly (Omit<MasterValue, 'MasterDataName'> & { readonly MasterDataName?: string | null })[]
    | null;
};

export function readMasters(reply: readonly MasterReply[] | null): MasterFilterGroup[] {
  return (reply ?? []).map((master) => ({
    ...master,
    KeyName: master.KeyName ?? '',
    FilterCol: (master.FilterCol ?? []).map((value) => ({
      ...value,
      MasterDataName: value.MasterDataName ?? '',
    })),
  }));
}
