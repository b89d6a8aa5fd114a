import {
  type DomainSettingRow,
  settingGroups,
  type SwitchOptions,
} from '#protocol/tenant-settings/paths';

export type SettingGroups = readonly (readonly DomainSettingRow[] | null)[];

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
  return (
    groups
      .map((group) => (group ?? []).filter(({ SwitchKey }) => SwitchKey.toLowerCase() === wanted))
      .findLast((found) => found.length > 0) ?? []
  );
}
