/** Banners, splash pages, questions and news: paths and records. */
export const bannerModule = {
  bannerAddModify: 'Admin/BannerManagement/Banner',
  bannerList: 'Admin/BannerManagement/BannerList',
  bannerMaster: 'Admin/MasterManagement/ModuleMaster',
  getBannerLanguageList: 'Admin/BannerManagement/LanguageList',
  getBannerModuleList: 'Admin/BannerManagement/ModuleList',
  getTMSBatchID: 'Admin/BannerManagement/TrainingBatchList',
  modifyBanner: 'Admin/BannerManagement/ManageBanner',
  modifyBannerListData: 'Admin/BannerManagement/BannerDetails/',
} as const;

/**
 * saveFile ends in "?DomainID=", so the tenant's id must follow directly: for 7 the path becomes
 * "v1/User/SaveFile?DomainID=7". Any further parameter has to start with "&". The three reports
 * lie under Admin/AdminReport, not with the other splash paths.
 */
export const splashModule = {
  addModify: 'Admin/SplashManagement/Splash',
  getSplashIndividualReport: 'Admin/AdminReport/SplashIndividualReport',
  getSplashIndividualSummaryReport: 'Admin/AdminReport/SplashIndividualSummaryReport',
  getSplashOrgReport: 'Admin/AdminReport/SplashOrganisationReport',
  modifyStatusandDelete: 'Admin/SplashManagement/ManageSplash',
  saveFile: 'v1/User/SaveFile?DomainID=',
  selectedSplashList: 'Admin/SplashManagement/SplashDetails',
  splashList: 'Admin/SplashManagement/SplashList',
} as const;

/**
 * Some entries are only beginnings. faqbtopic, faqbyId and topicdetail end in "/" and take a value
 * directly behind it, so 12 gives "Admin/FAQManagement/FAQDetails/12"; another slash would double
 * it. tempSaveFile takes the tenant's id behind "?DomainID=". The rest are complete as they stand.
 */
export const FAQAdmin = {
  addmodifyfaq: 'Admin/FAQManagement/AddModifyFAQ',
  admintopicdetail: 'Admin/FAQManagement/Topic',
  faqActiveDeactive: 'Admin/FAQManagement/ActiveDeactiveFAQ',
  faqbtopic: 'Admin/FAQManagement/FAQByTopic/',
  faqbyId: 'Admin/FAQManagement/FAQDetails/',
  faqList: 'Admin/FAQManagement/FAQList',
  ManageTopic: 'Admin/FAQManagement/ManageTopic',
  removefaqtopic: 'Admin/FAQManagement/RemoveTopic',
  tempSaveFile: 'Admin/FAQManagement/UploadFAQExcel?DomainID=',
  topicdetail: 'Admin/FAQManagement/TopicDetails/',
} as const;

/**
 * Both upload keys hold the same path, so it doesn't tell an attachment from an image, and a
 * change to one must be made to the other if they are to stay alike. Unlike splashModule.saveFile,
 * they carry no "?DomainID=".
 */
export const NewsAnnouncement = {
  AddModifyNews: 'Admin/NewsManagement/AddModifyNews',
  fileUploadAttachment: 'v1/User/SaveFile',
  fileUploadImage: 'v1/User/SaveFile',
  getNewsDetailsById: 'Admin/NewsManagement/NewsDetails',
  getSearchNewsDetails: 'Admin/NewsManagement/NewsSearch',
  manageNewsDetails: 'Admin/NewsManagement/ManageNews',
} as const;

/** A banner as a row of the list, with its pictures in all languages. */
export interface BannerRow {
  /**
   * Always a number here, while StoredBanner has its bannerID as number or text; convert before
   * comparing them with "===".
   */
  readonly refBannerID: number;
  readonly bannerHeader: string;
  /**
   * A plain string, so the compiler doesn't catch a misspelled state. The words in BannerFlag are
   * actions, not states.
   */
  readonly bannerStatus: string;
  /** 1 for a banner that everybody sees. */
  readonly defaultStatus: number | string;
  /** The picture, below the tenant's address. */
  readonly bannerFilePath?: string;
  /**
   * One text, not an array.
   */
  readonly languages: string;
}

/** The actions on banners, in the server's words. */
export type BannerFlag = 'ACTIVATE' | 'DEACTIVATE' | 'DELETE';
