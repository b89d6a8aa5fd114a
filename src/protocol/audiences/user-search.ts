import { yearFirst } from '#protocol/dates';

/** A search for users, as pages pass it on. Days are written 2021/03/05. */
export interface UserSearchParams {
  readonly SearchBy: 'UserName' | 'UserCode' | '';
  readonly SearchParam: string;
  /** Ids of the ticked values of all masters, joined by ",". */
  readonly MasterData: string;
  readonly FromDate: string;
  readonly ToDate: string;
  /** Whether the accounts are active; "" for all. */
  readonly Flag: 'Active' | 'Inactive' | '';
}

/** A search that finds everybody. */
export const everybody: UserSearchParams = {
  SearchBy: '',
  SearchParam: '',
  MasterData: '',
  FromDate: '',
  ToDate: '',
  Flag: '',
};

/** A user whom a search has found. */
export interface PersonFound {
  readonly Ref_User_ID: number | string;
  readonly UserCode: string;
  readonly UserName?: string;
  readonly Masters?: readonly { readonly MasterName: string; readonly UserMaster: string }[];
}

/** The user masters that have a column in lists of found people. */
export const shownMasters = ['Country', 'State', 'City', 'Department', 'Designation'] as const;

/** A form's day, such as 2021-03-05, as searches write it; "" for none. */
export function searchDay(day: string): string {
  return yearFirst(day) ? day.replaceAll('-', '/') : '';
}
