/** The keys of the session store. Their numbers are the names in local storage. */
export const enAppSession = {
  UserAccountID: 0,
  id: 1,
  UserCode: 2,
  Salutation: 3,
  full_name: 4,
  FirstName: 5,
  MiddleName: 6,
  LastName: 7,
  ScreenName: 8,
  Email: 9,
  Address: 10,
  CountyID: 11,
  StateID: 12,
  CityID: 13,
  CountryName: 14,
  StateName: 15,
  CityName: 16,
  MobileNumber: 17,
  PhoneNumber: 18,
  TimeZoneID: 19,
  UserPhoto: 20,
  Gender: 21,
  UserType: 22,
  InternetAccess: 23,
  ActiveDays: 24,
  UCMMCode: 25,
  isManager: 26,
  /** The secret that signs requests. */
  UserPassWord: 27,
  LastLoginDate: 28,
  currentUser: 29,
  hasLoggedIn: 30,
  hasSeenTutorial: 31,
  defaultLanguage: 32,
  hasManager: 33,
  UserMasters: 34,
  domainID: 35,
  apiurl: 36,
  apibaseURL: 37,
  apiSecretKey: 38,
  apiId: 39,
  /** The tenant's settings. */
  DomainObject: 40,
  remember: 41,
  username: 42,
  /** The password, if the user wants it remembered. */
  PassWord: 43,
  DateFormatID: 44,
  languageMaster: 45,
  timeZoneMaster: 46,
  domainUrl: 47,
  domainProtoCol: 48,
  userModule: 49,
  trainingUserRole: 50,
  playerId: 51,
  firsttimeLogin: 52,
  oldcount: 53,
  menuLogo: 54,
  isDeviceInfoSet: 55,
  tpLogoUrl: 56,
  thirdPartyName: 57,
  DateFormat: 58,
  IsAutoLoginbyfingerprintAllow: 59,
  IsAutoLoginbyfingerprintAvailable: 60,
  adfsClientID: 61,
  adfsHostURL: 62,
  adminModule: 63,
  arn: 64,
  arnName: 65,
  euin: 66,
  dmkaARNtype: 67,
  dmkaEUINtype: 68,
  couponCode: 69,
  couponCodeRequired: 70,
  hideProfile: 71,
  isCouponCode: 72,
  logginSessionID: 73,
  logginPageSessionID: 74,
  logo: 75,
  userAccessLevel: 76,
} as const;

/** Further keys of the session store, which are names instead of numbers. */
export type NamedSessionKey =
  | 'dynamicCSSFolderPath'
  | 'selected_org'
  | 'elearn_save_filter_obj'
  | 'assessment_save_filter_obj'
  | 'LPREPORTPARAMS'
  | 'LPUSERWISEASSIGNREPORT'
  | 'chatKey'
  | 'deeplinkReturnURL'
  | 'deeplinkID'
  | 'partedPassword'
  | 'tp'
  | 'dueDiligence'
  /** A customer's new mobile number that the service may have taken: its answer hasn't come. */
  | 'askedMobileNumber'
  | KeptAttemptKey;

/** The key of an assessment that has begun: its questions and answers so far. */
export type KeptAttemptKey = `${typeof keptAttempts}/${string}`;
export const keptAttempts = 'keptAssessment';

export type SessionKey = (typeof enAppSession)[keyof typeof enAppSession] | NamedSessionKey;

/** Keys that a session adds to the user's record. Each sign-in writes that anew, but not these. */
export const gathered: readonly (string | number)[] = [
  enAppSession.userModule,
  enAppSession.adminModule,
  enAppSession.oldcount,
  enAppSession.arn,
  enAppSession.arnName,
  enAppSession.euin,
  'elearn_save_filter_obj',
  'assessment_save_filter_obj',
  'LPREPORTPARAMS',
  'LPUSERWISEASSIGNREPORT',
  'mode',
  'notificationFirstClick',
  'SplashShowed',
  'isFeedbackShown',
  'returnUrl_',
  'uniqueID_',
  'partedPassword',
  'launchedFromLP',
  'learningPathId',
];

/**
 * Keys of local storage that are never cleared: learning progress that waits for the server, with
 * what belongs to it, and the kind of simulated phone.
 */
export const lastingKeys: readonly string[] = [
  'UserKeyValues',
  'pending_SCORM_data',
  'courseId',
  'courseName',
  'lesson_status',
  'lesson_score',
  'communicationid',
  'APIError',
  'courseLaunchEnvironment',
  keptAttempts,
  'simulatedPhone',
];

/** The stored keys that go when local storage is cleared. */
export function keysToClear(stored: readonly string[], keep: readonly string[] = []): string[] {
  const spared = ['waitingProgress/', `${keptAttempts}/`];
  return stored.filter(
    (key) =>
      !lastingKeys.includes(key) && !keep.includes(key) && !spared.some((s) => key.startsWith(s)),
  );
}
