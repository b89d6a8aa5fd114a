import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';

/** A master as the server sends it; names may be missing, and so may the list of values. */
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
