import type { LogPlace } from '#core/load';
import type { ReportFilters } from '#data/reports/report-fields';
import type { FlatReportFilter, ReportRow } from '#data/reports/report-filter-util';
import type { ReportService } from '#data/reports/report.service';
import type { ReportApi } from '#protocol/reports/paths';
import type { FilterOffer } from '../save-filter/saved-filters';

export type { ReportFilters } from '#data/reports/report-fields';

/** A report: what it is narrowed by, and what its buttons give. */
export interface ReportPlan {
  readonly title: string;
  readonly moduleCode: string;
  readonly reportName: string;
  /** The operation that makes it. */
  readonly api: ReportApi;
  /** Stands above the users' filters, where that isn't the usual. */
  readonly users?: string;
  /** Where failures of its filters and of its request belong in the log; at the frame unless given. */
  readonly logged?: { readonly filters: LogPlace; readonly request: LogPlace };
  /** What the list of users leaves out. */
  readonly deleteColumn: readonly string[];
  /** What people can do with all filters for users at once. */
  readonly offers?: readonly FilterOffer[];
  /** What the rows leave out; the same unless given. */
  readonly hiddenInRows?: readonly string[];
  /** Names the workbook of the rows. */
  readonly xlsFileName?: string;
  readonly load: (
    service: ReportService,
    domainID: number,
    plan: ReportPlan,
  ) => Promise<ReportFilters | undefined>;
  /**
   * What the page's one button gives. It needs only the users' filters, and says all that the others
   * do. Where the blocks have buttons, it stands in for them when there are no blocks.
   */
  readonly action?: ReportAction;
  /** What one learns; its rows don't need the filters for records. */
  readonly learning?: ReportBlock;
  /** What people have done of it. */
  readonly records?: ReportBlock;
  /** Whether dates and lists go as the form has them. */
  readonly isPlain?: boolean;
  /** Whether the users' members win over those of the other blocks, and not the other way round. */
  readonly isUserLast?: boolean;
  /** The rows in a reply; those of each user's records unless given. */
  readonly rowsOf?: (reply: unknown) => readonly ReportRow[];
}

export interface ReportBlock {
  readonly title: string;
  /** The first one is the block's own button. */
  readonly actions?: readonly [ReportAction, ...ReportAction[]];
  /** Whether a period of up to a year allows what is mailed. */
  readonly hasPeriod?: boolean;
}

export interface ReportAction {
  /** Rows to look at, a mail with a link to the whole report, or its file at once. */
  readonly gives: 'rows' | 'mail' | 'file';
  readonly button?: string;
  /** Says behind the button what it does, where that isn't the usual. */
  readonly hint?: string;
  /** Members that are the same in every request. Mailed ones without a `ReportType` take it from the view mode. */
  readonly keys?: (domainID: number) => FlatReportFilter;
  /** Whether the report knows no `ReportType`. */
  readonly isUntyped?: boolean;
}
