/** Masters of users with their values, as the service's older pages tell them. */
export interface PickerRow {
  readonly id: number | string;
  readonly name: string;
  /** Chosen from the start. */
  readonly checked?: unknown;
  /** Read from a master's first row only, and so is the sequence. */
  readonly isPrimary?: unknown;
  readonly sequence?: number | string;
  /** The row that this one hangs under in a tree. */
  readonly parentID?: number | string | null;
}

export interface PickerMaster {
  readonly MasterID: number | string;
  readonly MasterName: string;
  readonly typeOfView: string;
  readonly Masters?: readonly PickerRow[] | null;
}

/** A master that depends on another one, narrowed by what is chosen there. */
export interface PickerChildMaster {
  readonly id: number | string;
  readonly MasterName: string;
  readonly sequence: number | string;
  readonly typeOfView: string;
  readonly lstAuthority?: readonly PickerRow[] | null;
}

/** Where they are asked for, at the page's own origin. */
export const masterPages = {
  /** Followed by the method's name. */
  stored: '/service/BindMasters.asmx/',
  rebind: '/Admin/AuthorityManagementDetails.aspx/getChildMasterandThierDataForUserSide',
  refresh: '/Admin/AuthorityManagementDetails.aspx/getChildMasterandThierData',
} as const;

/** No JSON, though it is sent as such. */
export const searchText = (search: string) => `{ 'searchString':'${search}' }`;

export const readSearch = (text: string) => /'searchString':'(.*)' }$/.exec(text)?.[1] ?? '';
