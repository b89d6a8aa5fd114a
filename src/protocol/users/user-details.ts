/** A user by the fixed set of fields, as the editor gets and sends him. */
export interface UserDetailsRecord {
  /** 0 for a new one. */
  readonly Ref_User_ID: number;
  readonly UserCode: string;
  readonly Salutation: string;
  readonly FirstName: string;
  readonly MiddleName: string;
  readonly LastName: string;
  readonly MobileNumber: string;
  readonly EmailID: string;
  readonly Address: string;
  /** The path of his picture. */
  readonly UserImage: string;
  /** Never told; an empty one stays as it was. */
  readonly Password: string;
  /** Days such as "Mar 09 2021 11:59 PM". */
  readonly DateOfJoining: string;
  readonly DateOfBirth: string;
  readonly ReportingAuthority: string;
  readonly UserType: string;
  /** Tells which profile he has beside his own ones. Sent empty, it stays as it was. */
  readonly UserAccessLevel: string;
  /** Joined by ",", as are the values of masters. */
  readonly AuthorityIDs: string;
  readonly UserMasterDataIDs: string;
  readonly TimeZoneID: number;
  readonly DateFormateID: number;
  readonly Ref_Domain_ID: number;
  readonly UserActive: boolean;
}

export const newUser: UserDetailsRecord = {
  Ref_User_ID: 0,
  UserCode: '',
  Salutation: '',
  FirstName: '',
  MiddleName: '',
  LastName: '',
  MobileNumber: '',
  EmailID: '',
  Address: '',
  UserImage: '',
  Password: '',
  DateOfJoining: '',
  DateOfBirth: '',
  ReportingAuthority: '',
  UserType: '',
  UserAccessLevel: '',
  AuthorityIDs: '',
  UserMasterDataIDs: '',
  TimeZoneID: 0,
  DateFormateID: 0,
  Ref_Domain_ID: 0,
  UserActive: true,
};
