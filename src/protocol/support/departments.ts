/** A support department as a row of the list. */
export interface SupportManagerRow {
  readonly Ref_SManager_ID: number | string;
  readonly SManager_Name: string;
  /** Addresses, joined by commas. */
  readonly SManager_Email?: string;
  readonly CC_Email?: string;
  /** The addresses as they were typed. */
  readonly BCC_Email?: string;
  readonly Speakup?: boolean | number | string;
}

/** Saves a department. A new one has no id. */
export interface SupportDepartmentRequest {
  readonly createdby: string;
  readonly lastupdatedby: string;
  readonly domainID: number;
  readonly managerName: string;
  readonly managerEmail: string;
  readonly ccEmail: string;
  readonly bccEmail: string;
  readonly Speakup?: SupportManagerRow['Speakup'] | null;
  readonly refsmanagerID?: number | string;
}

export interface SupportManagerStatusRequest {
  readonly LAST_UPDATED_BY: string;
  readonly Ref_Domain_ID: number;
  readonly UserDomainAccessIDs: number;
  readonly Flag: 'DELETE';
  readonly Ref_SManager_ID: number | string;
}

/** The form of e-mail addresses that the service accepts. */
export const addressPattern = /^[a-zA-Z0-9_.-]+@([a-zA-Z0-9-]+\.)+[a-zA-Z0-9]{2,}$/;

/** All addresses in a text, also invalid ones. */
export const addressesIn = (text = ''): string[] =>
  text.split(',').flatMap((part) => part.trim() || []);
