import { isOn } from '#protocol/is-on';
import type { MenuRole } from '#protocol/tenant-settings/paths';

/**
 * Folds several rows of rights into one. The right to edit includes the right to view; the right to
 * delete doesn't.
 */
export function foldRoles(rows: readonly MenuRole[]): MenuRole[] {
  const [first] = rows;
  if (!first) return [];
  const any = (right: 'allowEdit' | 'allowView' | 'allowDelete') =>
    rows.some((row) => isOn(row[right]));
  return [
    {
      menuStructureID: Number(first.menuStructureID),
      allowEdit: any('allowEdit'),
      allowView: any('allowEdit') || any('allowView'),
      allowDelete: any('allowDelete'),
    },
  ];
}
