import type { ModuleMasterRow } from '#protocol/learning-path-admin/assignment';
import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';

/** The user masters with their values, in the order of the rows. */
export function pathMasters(rows: readonly ModuleMasterRow[]): MasterFilterGroup[] {
  const byName = Map.groupBy(rows, ({ MasterName }) => MasterName);
  return [...byName].flatMap(([KeyName, own]) => {
    const [first] = own;
    if (!first) return [];
    const isTree = first.TypeOfView === 'TreeView';
    return {
      KeyID: first.MasterID,
      KeyName,
      TypeOfView: isTree ? 'TreeView' : 'ListView',
      FilterCol: own.map(({ MasterDataID, MasterDataName, ParentID }): MasterValue => ({
        MasterDataID,
        MasterDataName,
        ParentMasters: null, // here values depend only on others of their own master
        ParentID: Number(ParentID) || null,
      })),
    };
  });
}
