/** The event log, device records and error reports: paths and records. */
export const logging = {
  setDeviceInfo: 'v1/Communication/ActivateCommunicationDeviceInfo?Ref_Domain_ID=',
} as const;

export const generic = {
  sendExceptionAsEmail: 'Admin/Logging/sendException',
  catalogue_enroll: 'v1/Catalogue/Enroll',
} as const;

/** An entry of the event log. Unknown fields are left out. */
export interface EventLogRecord {
  readonly LogType: string;
  readonly SectionType: string;
  readonly SelectedLanguage: string;
  readonly CurrentDomainID: string;
  readonly CurrentDomainURL: string;
  readonly CurrentBrowser: string;
  readonly MachineUser: string;
  readonly UserCode: string;
  readonly UserName: string;
  readonly UserType: string;
  readonly Action: string;
  readonly Message?: string;
  readonly AlertMessage?: string;
  readonly ClientIPAddress?: string;
  readonly ActionStatus: string;
}

/** The device on which a user has signed in, with the id by which notifications reach it. */
export interface DeviceInfoRecord {
  readonly PlayerId: string;
  readonly User_Id: string;
  readonly Device_name: string;
  readonly OS_Version: string;
  readonly Country: string;
  readonly Mobile_No: string;
  readonly ApplicationVersion: string;
  readonly Device_UdId: string;
  readonly Cordova_Version: string;
  readonly ImEI_No: string;
  readonly Ref_Domain_Id: string;
  readonly Flag: 'LOGIN' | 'LOGOUT';
}

/** Whether the user's session on this device is still valid: 1 or 0. */
export interface DeviceValidity {
  readonly IsValidDevice: number;
  readonly IsActiveUser: number;
}

/** An error report, which the server mails to support. */
export interface ErrorLogMail {
  readonly domainID: number;
  readonly subject: string;
  /** HTML. */
  readonly messageDescription: string;
  readonly domainAbbrevation: string;
  readonly moduleName: string;
  readonly logType: string;
  readonly errorSeverity: string;
}
