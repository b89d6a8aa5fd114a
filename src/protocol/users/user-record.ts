import { dayText, halfDayMoment, yearFirst } from '#protocol/dates';

/** Saves a user with the tenant's configured fields. */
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

/** A stored user. Parts that he doesn't have may be missing. */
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

/** The user or company to whom an entry belongs. */
interface OfSomebody {
  readonly Ref_User_ID?: number | string;
  readonly Ref_Company_ID?: number | string;
}

/** The users whom a search has found: an entry for each field, and for each user master. */
export interface UsersByField {
  readonly Users: readonly (OfSomebody & {
    readonly UserFieldName: string;
    readonly UserFieldStartValue?: string | null;
    readonly UserFieldEndValue?: string | null;
  })[];
  readonly Masters: readonly (OfSomebody & {
    readonly MasterName: string;
    readonly UserMaster: string;
    readonly UserMasterID: number | string;
  })[];
}

/** Saves a company with the tenant's configured fields. */
export interface CompanyFieldRecord {
  readonly ref_Domain_ID: number;
  /** 0 for a new one. */
  readonly ref_Company_ID: number | string;
  readonly isRegistrationDone: true;
  readonly companyActive: true;
  /** Always empty, since companies can't sign in. */
  readonly companyAccessLevel: '';
  readonly authorityIDs: '';
  readonly companyMasterDataIDs: string;
  readonly companyFieldMapping: readonly {
    readonly companyFieldCode: string | number;
    readonly companyFieldStartValue: string;
    readonly companyFieldEndValue: string;
    readonly isEncrypted: boolean;
  }[];
}

/** A stored company. */
export interface CompanyFieldDetails extends Omit<UserFieldDetails, 'ref_User_ID'> {
  readonly companyCode: number | string;
  readonly masterTypeCode?: string | null;
}

/** A field or master in the form for companies. */
export interface CompanyFieldConfigRow {
  readonly CompanyMasterOrField: string;
  readonly CompanyMasterAndFieldName: string;
  /** The same value as `Ref_UserMaster_Or_Field_ID`. */
  readonly CompanyMasterFieldCode?: string;
}

/** The end of a day such as "2021-03-09", as users' records have it: Mar 09 2021 11:59 PM. */
export function dayEndText(text: string): string {
  const day = yearFirst(text);
  return day ? halfDayMoment(day, '23:59') : '';
}

/** The day in such a text, or in one that begins with the year: 2021-03-09. */
export function recordDay(text: string): string {
  const day = yearFirst(text);
  return day ? dayText(day) : '';
}
