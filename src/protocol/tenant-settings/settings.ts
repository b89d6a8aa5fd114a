import {
  type DomainSettingRow,
  settingGroups,
  type SwitchOptions,
} from '#protocol/tenant-settings/paths';

/** An empty value may come as null or not at all. */
type StoredRow = Omit<DomainSettingRow, 'SwitchValue'> & { readonly SwitchValue?: string | null };

export type SettingGroups = readonly (readonly StoredRow[] | null)[];

/** The groups that hold rows, in their order. */
export function groupsOf([groups = {}]: SwitchOptions): SettingGroups {
  return settingGroups.flatMap((name) => {
    const group = groups[name];
    if (!group) return [];
    return [typeof group === 'string' ? (JSON.parse(group) as SettingGroups[number]) : group];
  });
}

/** A setting's rows: those of the last group that knows the key; its case doesn't matter. */
export function rowsOf(groups: SettingGroups, key: string): readonly DomainSettingRow[] {
  const wanted = key.toLowerCase();
  const rows = groups
    .map((group) => (group ?? []).filter(({ SwitchKey }) => SwitchKey.toLowerCase() === wanted))
    .findLast((found) => found.length > 0);
  return (rows ?? []).map((row) => ({ ...row, SwitchValue: row.SwitchValue ?? '' }));
}
