/** The event log, device records and error reports: paths and records. */
export const logging = {
  setDeviceInfo: 'v1/Communication/ActivateCommunicationDeviceInfo?Ref_Domain_ID=',
} as const;

export const generic = {
  sendExceptionAsEmail: 'Admin/Logging/sendException',
  catalogue_enroll: 'v1/Catalogue/Enroll',
} as const;
