import { yearFirst } from '#protocol/dates';

/** Whom an administrator looks for, as pages hand it on. Days are written 2021/03/05. */
export interface UserSearchParams {
  readonly SearchBy: 'UserName' | 'UserCode' | '';
  readonly SearchParam: string;
  /** Ids of the ticked values of all masters, joined by ",". */
  readonly MasterData: string;
  readonly FromDate: string;
  readonly ToDate: string;
  /** Empty for both. */
  readonly Flag: 'Active' | 'Inactive' | '';
}

/** Looks for nobody in particular. */
export const everybody: UserSearchParams = {
  SearchBy: '',
  SearchParam: '',
  MasterData: '',
  FromDate: '',
  ToDate: '',
  Flag: '',
};

/** Somebody whom a search has found. */
export interface PersonFound {
  readonly Ref_User_ID: number | string;
  readonly UserCode: string;
  readonly UserName?: string;
  readonly Masters?: readonly { readonly MasterName: string; readonly UserMaster: string }[];
}

/** The masters that lists of people found show as columns. */
export const shownMasters = ['Country', 'State', 'City', 'Department', 'Designation'] as const;

/** The day of a form, 2021-03-05, as searches write it; "" for none. */
export function searchDay(day: string): string {
  return yearFirst(day) ? day.replaceAll('-', '/') : '';
}
