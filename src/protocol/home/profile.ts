/** What a user's own page sends; whatever it doesn't show goes back as the session holds it. */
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
  /** Spelled so on the wire: 1, 2 or 3. */
  readonly DateFormateID: number;
  readonly DateOfJoining: '';
  readonly Password: '';
  readonly UserMaster: '';
  readonly UserImage: string;
  /** Those of a distributor, on the portal for customers. */
  readonly arn?: string;
  readonly arnName?: string;
  readonly euin?: string;
}

export interface TimeZoneRow {
  readonly Ref_TimeZone_ID: number | string;
  readonly TimeZone_Name?: string;
}

/** Asks for another e-mail address or mobile number. */
export interface ContactChangeRequest {
  readonly srEmail: string;
  readonly srOldEmail: string;
  readonly srMobileNumber: string;
  readonly srOldMobileNumber: string;
  readonly Ref_Domain_ID: number;
  readonly Ref_User_ID: number;
}

/** The date formats by their ids, as a sign-in tells them. */
export const dateFormats = ['dd/MM/yyyy', 'yyyy/MM/dd', 'MM/dd/yyyy'] as const;
