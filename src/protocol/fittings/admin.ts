/** A calculator whose data can be imported. */
export interface CalculatorCodeRow {
  readonly Ref_CalculatorCode_ID: number | string;
  /** The name of its group, which may have blanks around it. */
  readonly MappingCalCode?: string | null;
  readonly CalculatorCode?: string | null;
}

/** Imports a calculator's data from an uploaded workbook. */
export interface MasterDataImport {
  /** The calculator's name without blanks. */
  readonly CalculatorName: string;
  readonly CheckProcess: 'MasterProcess';
  readonly FileLocation: string;
  readonly Ref_Domain_ID: number | string;
  readonly Ref_User_ID: number | string;
}

/** The server's reply while an import runs, when there is no file. */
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

/**
 * The reply of reports on calculators: users, their values in the user masters, and what they have
 * done.
 */
export interface CalculatorReportReply {
  readonly users?: ReportList;
  readonly userMasters?: ReportList;
  readonly articleInPSListReport?: ReportList;
  readonly UserAccessReport?: ReportList;
  readonly wishListReport?: ReportList;
}
