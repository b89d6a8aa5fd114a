import { userProfile } from '#protocol/home/paths';

/** An investor who registers at the portal by himself. */
export interface B2cInvestorRegistration {
  readonly FirstName: string;
  readonly LastName: string;
  readonly MobileNumber: string;
  readonly EmailID: string;
  readonly PinCode: string;
  /** The day of birth, in one of two forms. */
  readonly Date: string;
  readonly Ref_Domain_ID: string | number;
  readonly UserCode: string;
  readonly UserType: 'investor';
  /** The id of his state. */
  readonly UserMaster: string;
  readonly Password: string;
  readonly ARN: '';
  readonly EUIN: '';
  readonly IsSSO: false;
}

/** What the server keeps of a distributor before he registers. */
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

/** A message from somebody who may have no account. */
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
  /** The distance to UTC, such as "+05:30". */
  readonly TimeZone: string;
}

/** Where its attachment goes; nobody is named, whoever sends it. */
export const supportFile = (domainID: string | number) =>
  `${userProfile.saveFile}${domainID}&Ref_User_Id=0&ModuleName=Support`;
