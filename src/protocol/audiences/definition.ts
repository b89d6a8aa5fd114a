import { dayText, hyphenDay, monthFirst, yearFirst } from '#protocol/dates';
import type { MasterFilterGroup } from '#protocol/reports/paths';

/** The ids of the kinds of filters, in the order in which they are saved. */
export const filterKinds = {
  authorities: '32F64E1E-759C-4713-8787-7D0F1AA70C13',
  pickedCodes: 'E5038B9F-F639-415A-924E-B2E24DC4DEDC',
  names: 'C66B15CE-FFB9-49BD-8545-6F06270C8315',
  emails: 'F8E40068-C51B-4D60-BC47-8090407BEB93',
  joined: '248195FD-CAD5-480A-8837-09F05577BB68',
  registered: 'D5449914-C8A5-4A50-B93A-1CC86525C584',
  typedCodes: '88D5E4B5-6578-4658-8DBA-AE9C6917BF0C',
} as const;

interface Days {
  readonly from: string;
  readonly to: string;
}

/** One side of an audience: whom it includes, or whom it leaves out. */
export interface AudienceSide {
  /**
   * Ids of users whose people belong to it. A set, since a form would make a field of each entry in
   * a list.
   */
  readonly authorities: ReadonlySet<string>;
  /** User codes that were chosen on another page, and can't be changed here. */
  readonly pickedCodes: readonly string[];
  /** Texts that were typed, with "," between them. The next two are alike. */
  readonly names: string;
  readonly emails: string;
  readonly typedCodes: string;
  /** Days such as 2020-01-31; "" for an open end. */
  readonly joined: Days;
  readonly registered: Days;
  /** Ids of ticked values of the user masters. */
  readonly ticked: ReadonlySet<string>;
}

const noDays: Days = { from: '', to: '' };

/** A side that holds nobody. */
export const emptySide: AudienceSide = {
  authorities: new Set(),
  pickedCodes: [],
  names: '',
  emails: '',
  typedCodes: '',
  joined: noDays,
  registered: noDays,
  ticked: new Set(),
};

/** The filters of one side as they are saved. All kinds are there, also empty ones. */
export function audienceFilterString(side: AudienceSide): string {
  const picked = (ids: Iterable<string>) => [...ids].map((id) => `${id}~`).join('');
  const typed = (text: string) => text.replaceAll(',', '~');
  const values: Readonly<Record<keyof typeof filterKinds, string>> = {
    authorities: picked(side.authorities),
    pickedCodes: picked(side.pickedCodes),
    names: typed(side.names),
    emails: typed(side.emails),
    joined: daysText(side.joined),
    registered: daysText(side.registered),
    typedCodes: typed(side.typedCodes),
  };
  return Object.entries(filterKinds)
    .map(([kind, id]) => `${id}|${values[kind as keyof typeof filterKinds]}`)
    .join();
}

function daysText({ from, to }: Days): string {
  return [from, to].map((day) => hyphenDay(day) || 'null').join('~');
}

/**
 * The ticked values of one side: by masters as "7|31~32,9|40," to save them, or as "31,32,40," to
 * see who would belong to the audience.
 */
export function audienceMastersString(
  masters: readonly MasterFilterGroup[],
  ticked: ReadonlySet<string>,
  form: 'saved' | 'tried',
): string {
  return masters
    .map((master) => ({ id: master.KeyID, ids: rowsOf(master).filter((id) => ticked.has(id)) }))
    .filter(({ ids }) => ids.length > 0)
    .map(({ id, ids }) => (form === 'saved' ? `${id}|${ids.join('~')},` : `${ids.join()},`))
    .join('');
}

/** The ids of a master's values. In a tree, a value has a row below each of its parents. */
function rowsOf({ FilterCol, TypeOfView }: MasterFilterGroup): string[] {
  return FilterCol.flatMap(({ MasterDataID, ParentID }) => {
    const parents = String(ParentID ?? '').split(',');
    const rows = TypeOfView?.toUpperCase() === 'TREEVIEW' ? parents : [''];
    return rows.map(() => String(MasterDataID));
  });
}

interface StoredFilter {
  readonly Filter_Code: string;
  readonly Value?: string | number;
  readonly Date_From?: string;
  readonly Date_To?: string;
}

interface StoredValue {
  readonly Ref_UserMasterData_ID: number | string;
}

/** A stored definition: the values and filters of both sides, one after the other. */
export interface SavedAudienceFilters {
  readonly Table?: readonly StoredValue[];
  readonly Table1?: readonly StoredValue[];
  readonly Table2?: readonly StoredFilter[];
  readonly Table3?: readonly StoredFilter[];
}

export function readSide(
  values: readonly StoredValue[] = [],
  filters: readonly StoredFilter[] = [],
): AudienceSide {
  const rowsOfKind = (kind: keyof typeof filterKinds) =>
    filters.filter(({ Filter_Code }) => Filter_Code.toUpperCase() === filterKinds[kind]);
  const list = (kind: keyof typeof filterKinds) =>
    rowsOfKind(kind).flatMap(({ Value = '' }) => String(Value) || []);
  const text = (kind: keyof typeof filterKinds) =>
    rowsOfKind(kind)
      .map(({ Value = '' }) => `${Value},`)
      .join('');
  const days = (kind: keyof typeof filterKinds): Days => ({
    from: definedDay(rowsOfKind(kind).findLast(({ Date_From }) => Date_From)?.Date_From),
    to: definedDay(rowsOfKind(kind).findLast(({ Date_To }) => Date_To)?.Date_To),
  });
  return {
    authorities: new Set(list('authorities')),
    pickedCodes: list('pickedCodes'),
    names: text('names'),
    emails: text('emails'),
    typedCodes: text('typedCodes'),
    joined: days('joined'),
    registered: days('registered'),
    ticked: new Set(values.map((value) => String(value.Ref_UserMasterData_ID))),
  };
}

function definedDay(text: string | undefined): string {
  const day = yearFirst(text) ?? monthFirst(text);
  return day ? dayText(day) : '';
}
