import { json } from '#demo-server/page-replies';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { PageRequest, Subject, Tenant } from '#demo-server/world';
import {
  masterPages,
  type PickerChildMaster,
  type PickerRow,
  readSearch,
} from '#protocol/community/master-picker';
import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';

/** From this many values on, a master isn't offered: a list box would be too long. */
const tooMany = 1000;

const idsIn = (text: MasterValue['ParentID']) => String(text ?? '').split(',');

function rowsOf({ FilterCol, KeyID, Sequence = 0 }: MasterFilterGroup): PickerRow[] {
  const own = new Set(FilterCol.map(({ MasterDataID }) => String(MasterDataID)));
  const rows = FilterCol.map(({ MasterDataID, MasterDataName, ParentID }) => ({
    id: MasterDataID,
    name: MasterDataName,
    parentID: idsIn(ParentID).find((id) => own.has(id)) ?? null,
  }));
  // One may also choose people without a region.
  const without = Number(KeyID) === 1 ? [{ id: 100, name: 'NA' }] : [];
  return [...rows, ...without].map((row) => ({
    ...row,
    sequence: Sequence,
    isPrimary: Sequence === 1 ? 'True' : 0,
  }));
}

const offered = (tenant: Tenant) =>
  mastersOf(tenant).filter(
    ({ FilterCol, TypeOfView = '' }) =>
      ['ListView', 'TreeView'].includes(TypeOfView) && FilterCol.length < tooMany,
  );

/** The masters by which a badge's rule finds people. Their order means nothing. */
export const pickerMasters = (tenant: Tenant) =>
  offered(tenant)
    .toReversed()
    .map((master) => ({
      MasterID: master.KeyID,
      MasterName: master.KeyName,
      typeOfView: master.TypeOfView ?? '',
      Masters: rowsOf(master),
    }));

const child = (master: MasterFilterGroup, lstAuthority: PickerRow[]): PickerChildMaster => ({
  id: master.KeyID,
  MasterName: master.KeyName,
  sequence: master.Sequence ?? 0,
  typeOfView: master.TypeOfView ?? '',
  lstAuthority,
});

/**
 * The masters that depend on one, with the values that fit its chosen ones, and those on which it
 * depends.
 */
function related(tenant: Tenant, masterID: string, chosen: readonly string[]): PickerChildMaster[] {
  const masters = offered(tenant);
  const trigger = masters.find(({ KeyID }) => String(KeyID) === masterID);
  const own = new Set(trigger?.FilterCol.map((one) => String(one.MasterDataID)));
  const isChosen = ({ MasterDataID }: MasterValue) => chosen.includes(String(MasterDataID));
  const above = new Set(
    trigger?.FilterCol.filter(isChosen).flatMap(({ ParentID }) => idsIn(ParentID)),
  );
  return masters.flatMap((master) => {
    if (master === trigger) return [];
    const rows = rowsOf(master);
    const parents = new Map(
      master.FilterCol.map(({ MasterDataID, ParentID }) => [
        MasterDataID,
        idsIn(ParentID).filter((id) => own.has(id)),
      ]),
    );
    if ([...parents.values()].some((ids) => ids.length)) {
      const stays = ({ id }: PickerRow) => {
        const ids = parents.get(id) ?? [];
        return !ids.length || !chosen.length || ids.some((one) => chosen.includes(one));
      };
      return child(master, rows.filter(stays));
    }
    const known = rows.filter(({ id }) => above.has(String(id)));
    return known.length
      ? child(
          master,
          known.map((row) => ({ ...row, checked: 1 })),
        )
      : [];
  });
}

/** Reads a choice of values: "5~12,13", or "7~,44" in a tree. */
function rebind({ body, tenant }: PageRequest) {
  const [master = '', values = ''] = readSearch(body).split('~');
  return json({ d: related(tenant, master, values.split(',').filter(Boolean)) });
}

/**
 * Called when the last value of a tree was unticked. The search ends with that tree: "5~12|,,7~44".
 */
function refresh({ body, tenant }: PageRequest) {
  const master = readSearch(body).split(',').at(-1)?.split('~')[0] ?? '';
  return json({ d: related(tenant, master, []) });
}

/** The masters as `pickerMasters` has them, with the stored choice. */
function stored({ body, tenant }: PageRequest) {
  const { ids } = JSON.parse(body) as { ids: string };
  const chosen = ids.split(',');
  const d = pickerMasters(tenant).map((master) => ({
    ...master,
    Masters: master.Masters.map((row) => ({ ...row, checked: chosen.includes(String(row.id)) })),
  }));
  return json({ d });
}

/** Pages of the older client, which know their tenant by the host. */
export const masterPicker: Subject = {
  beside: {
    [`POST ${masterPages.rebind}`]: rebind,
    [`POST ${masterPages.refresh}`]: refresh,
    [`POST ${masterPages.stored}`]: stored,
  },
};
