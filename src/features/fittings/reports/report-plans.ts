import type { CalculatorReportReply } from '#protocol/fittings/admin';
import type { ReportApi } from '#protocol/reports/paths';

/** What differs between the reports on the calculators. */
export interface CalculatorPlan {
  readonly title: string;
  readonly about: string;
  readonly reportName: string;
  readonly api: ReportApi;
  /** What users' entries are narrowed by, beside the filters that the server names. */
  readonly narrowedBy: 'calculator' | 'platforms';
  /** What the request calls the one who asks. */
  readonly askedBy: 'UserID' | 'REF_USER_ID';
  /** Where the reply has the entries, and what they call their user. */
  readonly entries: Exclude<keyof CalculatorReportReply, 'users' | 'userMasters'>;
  readonly entryOf: 'Ref_User_ID' | 'REF_USER_ID';
  /** Whether users come in their own order, and their masters win; else the other way round. */
  readonly isByUser: boolean;
  /** The members of an entry, and their columns in the workbook. */
  readonly columns: readonly (readonly [field: string, title: string])[];
  readonly userColumns: readonly string[];
  /** Names the sheet and the file. */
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
