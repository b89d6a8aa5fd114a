/** The content of a partner's token, which the server has checked. */
export interface TokenReply {
  /** "success", or why the token is refused. */
  readonly statusMessage: string;
  readonly emailID: string;
  readonly distributorId: string;
  /** "D" for a distributor, "I" for an investor. */
  readonly userType: string;
}

/** A person in the industry's register. */
export interface ReferenceRow {
  readonly EUIN: string;
  readonly Distributor_ID: string;
  readonly Distributor_Name: string;
  readonly User_Email: string;
  readonly User_FirstName: string;
  readonly User_MiddleName: string;
  readonly User_SurName: string;
  readonly User_Salutation: string;
  readonly User_Type: string;
  readonly User_Code: string;
  readonly User_Birthdate: string;
  readonly Pincode: string;
  readonly MobileNumber: string;
  readonly PhoneNumber: string;
}

/** A new user of the portal. */
export interface B2cRegistration {
  readonly UserCode: string;
  readonly ARN: string;
  readonly ARN_Name: string;
  readonly EUIN: string;
  readonly Salutation: string;
  readonly FirstName: string;
  readonly MiddleName: string;
  readonly LastName: string;
  readonly MobileNumber: string;
  readonly PhoneNumber: string;
  readonly PinCode: string;
  readonly EmailID: string;
  readonly DateOfBirth: string;
  readonly Address: string;
  readonly UserImage: string;
  readonly Password: string;
  readonly UserType: string;
  readonly UserMaster: string;
  readonly IsSSO: boolean;
  readonly TimeZoneID: number;
  readonly DateFormateID: number;
  readonly Ref_Domain_ID: number;
}

/** A registration with the data of a row in the register; empty without one. */
export function registrationOf(
  row: Partial<ReferenceRow> | undefined,
  own: Pick<B2cRegistration, 'Password' | 'Ref_Domain_ID'>,
): B2cRegistration {
  return {
    UserCode: row?.User_Code ?? '',
    ARN: row?.Distributor_ID ?? '',
    ARN_Name: row?.Distributor_Name ?? '',
    EUIN: row?.EUIN ?? '',
    Salutation: row?.User_Salutation ?? '',
    FirstName: row?.User_FirstName ?? '',
    MiddleName: row?.User_MiddleName ?? '',
    LastName: row?.User_SurName ?? '',
    MobileNumber: row?.MobileNumber ?? '',
    PhoneNumber: row?.PhoneNumber ?? '',
    PinCode: row?.Pincode ?? '',
    EmailID: row?.User_Email ?? '',
    DateOfBirth: row?.User_Birthdate ?? '',
    Address: '',
    UserImage: '',
    UserType: row?.User_Type ?? '',
    UserMaster: '',
    IsSSO: true,
    TimeZoneID: 0,
    DateFormateID: 0,
    ...own,
  };
}

const needed = {
  D: ['EmailID', 'ARN', 'EUIN', 'FirstName'],
  I: ['EmailID', 'FirstName'],
} as const;

export type NeededField = (typeof needed)['D'][number];

/** The fields that a registration must have, by the type of user. */
export function neededFields(userType: string): readonly NeededField[] {
  return userType === 'D' || userType === 'I' ? needed[userType] : [];
}
