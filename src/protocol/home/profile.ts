/**
 * Saves a user's own profile. Fields that the page doesn't show go back as the session holds them.
 */
export interface UserProfileRecord {
  readonly Ref_Domain_ID: number;
  readonly FirstName: string;
  readonly MiddleName: string;
  readonly LastName: string;
  readonly UserCode: string;
  readonly CountryID: string;
  readonly Country: string;
  readonly StateID: string;
  readonly state: string;
  readonly CityID: string;
  readonly city: string;
  readonly Address: string;
  readonly EmailID: string;
  readonly MobileNumber: string;
  readonly PhoneNumber: string;
  readonly TimeZoneID: string;
  readonly Language: string;
  readonly designation?: string | undefined;
  readonly department?: string | undefined;
  readonly Salutation: string;
  readonly ScreenName: string;
  /** The order of dates: 1, 2 or 3. The server's own spelling. */
  readonly DateFormateID: number;
  readonly DateOfJoining: '';
  readonly Password: '';
  readonly UserMaster: '';
  readonly UserImage: string;
  /** A distributor's number at the portal. */
  readonly arn?: string;
  readonly arnName?: string;
  readonly euin?: string;
}

export interface TimeZoneRow {
  readonly Ref_TimeZone_ID: number | string;
  readonly TimeZone_Name?: string;
}

/** Changes the user's e-mail address or mobile number. */
export interface ContactChangeRequest {
  readonly srEmail: string;
  readonly srOldEmail: string;
  readonly srMobileNumber: string;
  readonly srOldMobileNumber: string;
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: number;
}

/** The formats of dates, by the number in a user's record. */
export const dateFormats = ['dd/MM/yyyy', 'yyyy/MM/dd', 'MM/dd/yyyy'] as const;
