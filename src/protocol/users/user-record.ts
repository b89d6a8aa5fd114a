import { yearFirst } from '#protocol/dates';

/** A user as the form of configured fields saves him. */
export interface UserFieldRecord {
  readonly ref_Domain_ID: number;
  /** 0 for a new one. */
  readonly ref_User_ID: number;
  readonly isRegistrationDone: true;
  readonly userActive: true;
  readonly userAccessLevel: string;
  /** Joined by ",", as are the values of masters. */
  readonly authorityIDs: string;
  readonly userMasterDataIDs: string;
  readonly userFieldMapping: readonly UserFieldMappingRow[];
}

export interface UserFieldMappingRow {
  readonly userFieldCode: string | number;
  readonly userFieldStartValue: string;
  readonly userFieldEndValue: string;
  readonly isEncrypted: boolean;
}

/** What is stored of a user; parts that he doesn't have may be missing. */
export interface UserFieldDetails {
  readonly ref_User_ID: number | string;
  readonly authorityIDs?: string | null;
  readonly userMasterDataIDs?: string | null;
  readonly userFieldMapping?:
    | readonly (Pick<UserFieldMappingRow, 'userFieldCode'> & {
        readonly userFieldStartValue?: string | null;
        readonly userFieldEndValue?: string | null;
      })[]
    | null;
}

/** Users that a search has found: an entry for each user and field, and for each user and master. */
export interface UsersByField {
  readonly Users?: readonly {
    readonly Ref_User_ID: number | string;
    readonly UserFieldName: string;
    readonly UserFieldStartValue?: string | null;
    readonly UserFieldEndValue?: string | null;
  }[];
  readonly Masters?: readonly {
    readonly Ref_User_ID: number | string;
    readonly MasterName: string;
    readonly UserMaster: string;
    readonly UserMasterID: number | string;
  }[];
}

const months = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ');

/** The end of a day such as "2021-03-09", as users' records have it: Mar 09 2021 11:59 PM. */
export function dayEndText(text: string): string {
  const day = yearFirst(text);
  if (!day) return '';
  const date = String(day.getDate()).padStart(2, '0');
  return `${months[day.getMonth()]} ${date} ${day.getFullYear()} 11:59 PM`;
}
