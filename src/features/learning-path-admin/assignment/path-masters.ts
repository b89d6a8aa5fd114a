import type { ModuleMasterRow } from '#protocol/learning-path-admin/assignment';
import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';

/** Masters with their values, in the order in which the rows name them first. */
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
        ParentMasters: null, // values lie below others of their own master
        ParentID: Number(ParentID) || null,
      })),
    };
  });
}
