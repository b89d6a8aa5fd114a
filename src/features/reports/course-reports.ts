/*
 * Declares the plans by which the course reports and the coupon code report load their filters,
 * name their columns and offer their actions. Each plan spreads the common one first and then sets
 * its own members, so the later ones win. The spread is shallow: a plan that sets learning or
 * records replaces that whole section. Data flows through load, which gets the plan itself and
 * asks the service by that plan's moduleCode and reportName.
 */
import { firstValueFrom } from 'rxjs';
import { filtersOfCourses, ofRecords, unseenOfCourses } from '#data/reports/course-filters';
import { rowsFor, withoutTypes } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import type { ReportService } from '#data/reports/report.service';
import type { ReportFilters, ReportPlan } from '#ui/report-frame/report-plan';

async function courseFilters(
  service: ReportService,
  domainID: number,
  { moduleCode, reportName }: ReportPlan,
): Promise<ReportFilters | undefined> {
  return filtersOfCourses(await service.asyncApi(domainID, moduleCode, reportName));
}

/**
 * The precise type from "as const satisfies" lets mandatory spread records without a check for
 * undefined, which a plain Partial<ReportPlan> would demand. Rows keep CourseID, while
 * deleteColumn has the full list.
 */
const onCourses = {
  moduleCode: 'ELEARN',
  api: 'ElearnReports',
  deleteColumn: unseenOfCourses,
  hiddenInRows: unseenOfCourses.filter((name) => name !== 'CourseID'),
  xlsFileName: 'CourseIndividual',
  load: courseFilters,
  learning: { title: 'REPORT_COURSES', actions: [{ gives: 'rows' }] },
  records: { title: 'REPORT_RECORDS', actions: [{ gives: 'mail' }], hasPeriod: true },
} as const satisfies Partial<ReportPlan>;

export const individual: ReportPlan = {
  ...onCourses,
  title: 'REPORT_INDIVIDUAL',
  reportName: 'COURSEINDIVIDUALREPORT',
};

export const userFeedback: ReportPlan = {
  ...onCourses,
  title: 'REPORT_USER_FEEDBACK',
  reportName: 'COURSEFEEDBACKREPORT',
};

export const mandatory: ReportPlan = {
  ...onCourses,
  title: 'REPORT_MANDATORY',
  reportName: 'COURSEMANDATORYREPORT',
  hiddenInRows: unseenOfCourses,
  records: {
    ...onCourses.records,
    actions: [
      {
        gives: 'mail',
        keys: () => ({ ReportType: 'MANDATORY', ReportName: 'COURSEMANDATORYREPORT' }),
      },
      {
        gives: 'file',
        keys: () => ({ ReportType: 'DOWNLOAD', ReportName: 'COURSEMANDATORYREPORT' }),
      },
    ],
  },
};

export const organisation: ReportPlan = {
  ...onCourses,
  title: 'REPORT_ORGANISATION',
  reportName: 'COURSEORGANIZATIONREPORT',
  learning: {
    title: 'REPORT_COURSES',
    actions: [
      {
        gives: 'mail',
        keys: (DomainID) => ({
          DomainID: String(DomainID),
          ReportName: 'COURSEORGANIZATIONREPORT',
          ReportType: 'COURSEORGANIZATIONREPORT',
        }),
      },
    ],
  },
  records: undefined,
};

/**
 * Columns to delete, columns hidden in rows and the records section still come from the common
 * plan.
 */
export const couponCodes: ReportPlan = {
  ...onCourses,
  title: 'REPORT_COUPON_CODES',
  moduleCode: 'COUPONCODE',
  reportName: 'COUPONCODEDETAILREPORT',
  api: 'couponCodeReport',
  xlsFileName: 'CouponCodeDetailReport',
  load: async (service, domainID, { moduleCode, reportName }) => {
    const rows = await firstValueFrom(service.getReportFilter(domainID, moduleCode, reportName));
    // Without rows there is nothing to build fields from, so the result is undefined instead of
    // two empty sections.
    if (!rows.length) return undefined;
    // The rows are split by their group: LI gives the fields for learning, TRANSACTION those for
    // records, where tree views and multiselects are dropped first.
    return {
      learning: ReportFilterUtil.dynamicFieldsCreate(rowsFor('LI', rows), {}, { others: 'none' }),
      records: ReportFilterUtil.dynamicFieldsCreate(
        withoutTypes(rowsFor('TRANSACTION', rows), 'treeview', 'multiselect'),
        {},
        ofRecords,
      ),
    };
  },
  learning: { title: 'REPORT_COUPONS', actions: [{ gives: 'rows' }] },
};
