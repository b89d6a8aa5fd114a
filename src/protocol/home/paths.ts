/** The learner’s home, profile, information and search: paths and records. */
export const widgetsModuleKeys = {
  bannerDetails: 'v1/banner',
  reportPerformance: 'v1/Report/Performance',
  trainingList: 'v1/TrainingManagement/UpcomingTraining',
  splash: 'v1/Splash',
  splashCount: 'v1/Splash',
  trainingCalender: 'v1/TrainingManagement/DownloadTrainingCalander',
} as const;

/**
 * The three keys are the same as in courseWidgets, so one key names the same list in either object
 * and a widget can switch module by switching object.
 */
export const assessWidgets = {
  accessed: 'v1/Assess/RecentAccessed',
  assigned: 'v1/Assess/RecentAssigned',
  upcomingExpiry: 'v1/Assess/UpcomingExpiry',
} as const;

/**
 * The segment "courses" is in lower case, unlike "Assess" and "LearningPath" around it. Paths in
 * URLs can be case-sensitive, so each has to stay as written.
 */
export const courseWidgets = {
  accessed: 'v1/courses/RecentAccessed',
  assigned: 'v1/courses/RecentAssigned',
  upcomingExpiry: 'v1/courses/UpcomingExpiry',
} as const;

/**
 * The key is accessedLP, not accessed as in the two objects above, so code that reads all three by
 * a shared key gets undefined here.
 */
export const learningpathWidgets = {
  accessedLP: 'v1/LearningPath/RecentAccessed',
} as const;

/**
 * The names of its lists in replies for the embedded home page. Learners' own page gets them in
 * capitals.
 */
export const recentPathLists = {
  assigned: 'recentAssigned',
  expiring: 'upcomingExpiry',
} as const;

/**
 * CalendarFile is a different endpoint from DownloadTrainingCalander in widgetsModuleKeys. The odd
 * spelling there is part of the address, so changing it would change the request.
 */
export const homeCalendar = {
  downloadCalendar: 'v1/TrainingManagement/CalendarFile',
  trainingYears: 'v1/TrainingManagement/TrainingYears',
  gettrainingCalender: 'v1/TrainingManagement/TrainingDays',
} as const;

export const b2cIndex = {
  mostRated: 'v1/B2CIndex/MostRated',
  mostViewed: 'v1/B2CIndex/MostViewed',
  recentAccessed: 'v1/B2CIndex/RecentAccessed',
  recentAdded: 'v1/B2CIndex/RecentAdded',
  recommended: 'v1/B2CIndex/Recommended',
} as const;

export const getTopRanks = {
  getOverAllRanks: 'v1/leaderboard/OverallRanker',
} as const;

export const faq = {
  getFaqWithTopic: 'v1/FAQ/FAQWithTopic',
} as const;

export const reference = {
  getReferenceData: 'v1/Reference/ReferenceWithTopic',
} as const;

export const GlobalSearchModuleKeys = {
  getGlobalSearchResult: 'v1/GlobalSearch/SearchResult',
  getLearningPathGlobalSearch: 'v1/GlobalSearch/LearningPath',
} as const;

/**
 * Three of these are complete paths, but saveFile ends in an open query: the domain's number has
 * to follow directly, as in "v1/User/SaveFile?DomainID=7" for domain 7.
 */
export const userProfile = {
  editProfile: 'v1/User/EditProfile',
  removeProfilePic: 'v1/User/RemoveProfilePicture',
  saveFile: 'v1/User/SaveFile?DomainID=',
  sendRequest: 'v1/User/ContactChangeRequest',
} as const;

/**
 * Delete and Remove are separate endpoints, as are Status and IsRead, so the keys can't stand in
 * for each other. Callers have to use the keys in the spelling given here.
 */
export const notification = {
  getNotificationList: 'v1/Notification/List',
  setNotificationStatus: 'v1/Notification/Status',
  deleteNotification: 'v1/Notification/Delete',
  getCatrgiryWiseNotification: 'v1/Notification/CategoryWise',
  notificationCountAndCategory: 'v1/Notification/CountAndCategories',
  notificationRead: 'v1/Notification/IsRead',
  botificationRemove: 'v1/Notification/Remove',
} as const;

/**
 * getMasterData reads from Organisation, not from AnnualDeclaration like the rest, and
 * postMasterData goes to UserMasterData, so the two don't share an endpoint.
 */
export const AnnualDeclaration = {
  getAnnualDeclarationAssignment: 'v1/AnnualDeclaration/Assignment',
  getAnnualDeclarationSubmittedUserCount: 'v1/AnnualDeclaration/SubmittedUserCount',
  getMandatoryMasterAndMasterData: 'v1/AnnualDeclaration/MandatoryMasterData',
  getMasterData: 'v1/Organisation/MasterData',
  postAnnualDeclarationFormDetail: 'v1/AnnualDeclaration/FormDetail',
  postMasterData: 'v1/AnnualDeclaration/UserMasterData',
} as const;

export const ShowCertificateList = {
  getADLPNameList: 'v1/Report/AssessmentDrivenLearningPathName',
  getBadgeData: 'v1/Badge/BadgeList',
  getMyJourey: 'v1/Report/MyJourney',
  masterQuizRanking: 'v1/Report/MasterQuizRanking',
  quizRankingList: 'v1/Report/QuizRanking',
  showAllCertificateListData: 'v1/Certificate/List',
} as const;

/** A notification. Some servers leave out all fields but the count. */
export interface NotificationRow {
  /** The number of all notifications, which is the same in every row. */
  readonly NotificationCount: number;
  /**
   * Missing in rows that carry just the count, so check it before using the row as a notification.
   */
  readonly NotificationID?: number;
  readonly NotificationOnID?: number;
  readonly Title?: string;
  readonly Description?: string;
  /** ISO 8601. */
  readonly CreatedDate?: string;
  /**
   * As 1 or 0 it fails a comparison with true or false. isOn and isOff read both forms.
   */
  readonly IsRead?: boolean | number;
  /** The address of the page that it is about, below the business model. */
  readonly Path?: string;
}
