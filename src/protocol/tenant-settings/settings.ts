import {
  type DomainSettingRow,
  settingGroups,
  type SwitchOptions,
} from '#protocol/tenant-settings/paths';

/** A row in which an empty value may be null or missing. */
type StoredRow = Omit<DomainSettingRow, 'SwitchValue'> & { readonly SwitchValue?: string | null };

export type SettingGroups = readonly (readonly StoredRow[] | null)[];

/** The groups of settings that have rows, in their order. */
export function groupsOf([groups = {}]: SwitchOptions): SettingGroups {
  return settingGroups.flatMap((name) => {
    const group = groups[name];
    if (!group) return [];
    return [typeof group === 'string' ? (JSON.parse(group) as SettingGroups[number]) : group];
  });
}

/** The rows of a setting, from the last group that has it. Capitals in the key don't matter. */
export function rowsOf(groups: SettingGroups, key: string): readonly DomainSettingRow[] {
  const wanted = key.toLowerCase();
  const rows = groups
    .map((group) => (group ?? []).filter(({ SwitchKey }) => SwitchKey.toLowerCase() === wanted))
    .findLast((found) => found.length > 0);
  return (rows ?? []).map((row) => ({ ...row, SwitchValue: row.SwitchValue ?? '' }));
}
