import { userProfile } from '#protocol/home/paths';

/** Registers an investor at the portal. */
export interface B2cInvestorRegistration {
  readonly FirstName: string;
  readonly LastName: string;
  readonly MobileNumber: string;
  readonly EmailID: string;
  readonly PinCode: string;
  /** The date of birth. There are two forms for it. */
  readonly Date: string;
  readonly Ref_Domain_ID: string | number;
  readonly UserCode: string;
  readonly UserType: 'investor';
  /** The id of his state of residence. */
  readonly UserMaster: string;
  readonly Password: string;
  readonly ARN: '';
  readonly EUIN: '';
  readonly IsSSO: false;
}

/** Data of a distributor who hasn't registered yet. */
export interface DistributorTempRecord {
  readonly ARN?: string;
  readonly Distributor_Name?: string;
  readonly EUIN?: string;
  readonly Employee_Name?: string;
  readonly Mobile?: string;
  readonly Email?: string;
  readonly Pin_Code?: string;
  readonly MasterColumn?: string;
}

/** A message to support, also from somebody without an account. */
export interface SpeakUpRequest {
  readonly Ref_Domain_ID: string | number;
  readonly FirstName: string;
  readonly LastName: string;
  readonly MobileNo: string;
  readonly EmailID: string;
  readonly MessageQuery: string;
  readonly Speakup: 1;
  /** "" without an attachment. */
  readonly FilePath: string;
  /** The difference between the user's time and UTC, such as "+05:30". */
  readonly TimeZone: string;
}

/** The path for its attachment. It names no user, so that visitors can send one. */
export const supportFile = (domainID: string | number) =>
  `${userProfile.saveFile}${domainID}&Ref_User_Id=0&ModuleName=Support`;
