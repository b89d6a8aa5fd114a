import type { CalculatorReportReply } from '#protocol/fittings/admin';
import type { ReportApi } from '#protocol/reports/paths';

/** The differences between the reports on the calculators. */
export interface CalculatorPlan {
  readonly title: string;
  readonly about: string;
  readonly reportName: string;
  readonly api: ReportApi;
  /** The filter for entries, beside those from the server. */
  readonly narrowedBy: 'calculator' | 'platforms';
  /** The request's member for the user who asks. */
  readonly askedBy: 'UserID' | 'REF_USER_ID';
  /** The reply's member with the entries. Next comes the entries' member for the user. */
  readonly entries: Exclude<keyof CalculatorReportReply, 'users' | 'userMasters'>;
  readonly entryOf: 'Ref_User_ID' | 'REF_USER_ID';
  /**
   * Whether the order is that of the users, and masters come from them; else both follow the list
   * of masters.
   */
  readonly isByUser: boolean;
  /** The members of an entry, with the titles of their columns. */
  readonly columns: readonly (readonly [field: string, title: string])[];
  readonly userColumns: readonly string[];
  /** The name of the sheet and the file. */
  readonly fileName: string;
}

const place = ['State', 'City', 'Occupation', 'UserType', 'Organization'];
const person = ['User_Code', 'FullName', 'EmailID', 'MobileNumber'];

export const articlesInShop: CalculatorPlan = {
  title: 'ARTICLES_REPORT',
  about: 'ARTICLES_REPORT_ABOUT',
  reportName: 'ADDEDARTICALPSREPORT',
  api: 'AddedArticleInPSReport',
  narrowedBy: 'calculator',
  askedBy: 'UserID',
  entries: 'articleInPSListReport',
  entryOf: 'Ref_User_ID',
  isByUser: false,
  columns: [
    ['CalculatorName', 'Calculator Name'],
    ['ArticleID', 'BOM Article No.'],
    ['CountOfArtcle', 'Article Count'],
  ],
  userColumns: [...person, ...place],
  fileName: 'ArticleInPSReportDetails',
};

export const wishLists: CalculatorPlan = {
  ...articlesInShop,
  title: 'WISH_LIST_REPORT',
  about: 'WISH_LIST_REPORT_ABOUT',
  reportName: 'WISHLISTREPORT',
  api: 'WishListReport',
  entries: 'wishListReport',
  columns: [
    ['CalculatorName', 'Calculator Name'],
    ['ArticleID', 'BOM Article No.'],
    ['ArticleCount', 'Article Count'],
  ],
  fileName: 'WishListReportDetails',
};

export const userAccess: CalculatorPlan = {
  title: 'ACCESS_REPORT',
  about: 'ACCESS_REPORT_ABOUT',
  reportName: 'USERACCESSREPORT',
  api: 'UserAccessReport',
  narrowedBy: 'platforms',
  askedBy: 'REF_USER_ID',
  entries: 'UserAccessReport',
  entryOf: 'REF_USER_ID',
  isByUser: true,
  columns: [
    ['CALCULATORNAME', 'Calculator Name'],
    ['ACCESSCOUNT', 'Access Count'],
    ['DATEACCESSED', 'Date Accessed'],
    ['Platform', 'Platform'],
  ],
  userColumns: [...person, 'Country', ...place],
  fileName: 'CalculatorUserAccessDetails',
};
