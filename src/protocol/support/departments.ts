/** A department of the support desk, as the list has it. */
export interface SupportManagerRow {
  readonly Ref_SManager_ID: number | string;
  readonly SManager_Name: string;
  /** Addresses, joined by commas. */
  readonly SManager_Email?: string;
  readonly CC_Email?: string;
  /** As it was typed. */
  readonly BCC_Email?: string;
  readonly Speakup?: boolean | number | string;
}

/** A department as it is saved; one without an id is new. */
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

/** Mail addresses that the service accepts. */
export const addressPattern = /^[a-zA-Z0-9_.-]+@([a-zA-Z0-9-]+\.)+[a-zA-Z0-9]{2,}$/;

/** All addresses of a text, those that fail the pattern too. */
export const addressesIn = (text = ''): string[] =>
  text.split(',').flatMap((part) => part.trim() || []);
