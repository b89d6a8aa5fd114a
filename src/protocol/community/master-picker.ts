/** A value of a user master, as pages of the older client send it. */
export interface PickerRow {
  readonly id: number | string;
  readonly name: string;
  /** Whether it is chosen from the start. */
  readonly checked?: unknown;
  /** Whether the master itself is a main one. Only its first row counts, as for `sequence`. */
  readonly isPrimary?: unknown;
  readonly sequence?: number | string;
  /** The id of the row above it in a tree. */
  readonly parentID?: number | string | null;
}

export interface PickerMaster {
  readonly MasterID: number | string;
  readonly MasterName: string;
  readonly typeOfView: string;
  readonly Masters?: readonly PickerRow[] | null;
}

/** A master that depends on another, with the values that fit what is chosen there. */
export interface PickerChildMaster {
  readonly id: number | string;
  readonly MasterName: string;
  readonly sequence: number | string;
  readonly typeOfView: string;
  readonly lstAuthority?: readonly PickerRow[] | null;
}

/** The paths of the masters, at the page's own origin. */
export const masterPages = {
  /** The method's name follows. */
  stored: '/service/BindMasters.asmx/',
  rebind: '/Admin/AuthorityManagementDetails.aspx/getChildMasterandThierDataForUserSide',
  refresh: '/Admin/AuthorityManagementDetails.aspx/getChildMasterandThierData',
} as const;

/** The body of a search. It isn't valid JSON, though the server wants it sent as such. */
export const searchText = (search: string) => `{ 'searchString':'${search}' }`;

export const readSearch = (text: string) => /'searchString':'(.*)' }$/.exec(text)?.[1] ?? '';
