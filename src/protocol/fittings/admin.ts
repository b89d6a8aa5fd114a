/** A calculator that has master data. */
export interface CalculatorCodeRow {
  readonly Ref_CalculatorCode_ID: number | string;
  /** Groups calculators; it may carry blanks at either end. */
  readonly MappingCalCode?: string | null;
  readonly CalculatorCode?: string | null;
}

/** Takes in a workbook that was uploaded before. */
export interface MasterDataImport {
  /** Without blanks. */
  readonly CalculatorName: string;
  readonly CheckProcess: 'MasterProcess';
  readonly FileLocation: string;
  readonly Ref_Domain_ID: number | string;
  readonly Ref_User_ID: number | string;
}

/** What the server says in place of a file while it takes in data. */
export const latestDataMissing = 'NOT DOWNLOAD LATEST DATA';

export interface DesignCenterRecord {
  readonly Ref_DesignCenter_ID: number | string;
  readonly Ref_Domain_ID: number | string;
  readonly DesignCenterName?: string;
  readonly Address?: string;
  /** 1 or 0 in lists; a text when it is sent. */
  readonly Active: number | string;
}

export interface DesignCenterAction {
  readonly Ref_Domain_ID: number;
  /** Joined by ",". */
  readonly Ref_DesignCenter_ID: string;
  readonly Action: 'ACTIVATE' | 'DEACTIVATE';
}

type ReportList = readonly Readonly<Record<string, unknown>>[] | '' | null;

/** What the reports on the calculators answer: users, their masters, and what each has done. */
export interface CalculatorReportReply {
  readonly users?: ReportList;
  readonly userMasters?: ReportList;
  readonly articleInPSListReport?: ReportList;
  readonly UserAccessReport?: ReportList;
  readonly wishListReport?: ReportList;
}
