/** A user with the fixed set of fields, in requests and replies. */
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
  /** Never sent to the client. An empty one leaves the stored password. */
  readonly Password: string;
  /** Days such as "Mar 09 2021 11:59 PM". */
  readonly DateOfJoining: string;
  readonly DateOfBirth: string;
  readonly ReportingAuthority: string;
  readonly UserType: string;
  /** The profile that he has beside his own ones. Sent empty, it leaves the stored one. */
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
