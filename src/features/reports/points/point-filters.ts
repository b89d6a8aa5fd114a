import type { ReportField } from '#data/reports/report-fields';
import type { FilterPlan } from '#ui/report-frame/filter-blocks';

/** The filters of reports on points: those for users, and others if the server has any. */
export function pointFilters(
  moduleCode: string,
  reportName: string,
  load: (domainID: number) => Promise<readonly ReportField[]>,
): FilterPlan {
  return {
    moduleCode,
    reportName,
    learning: 'REPORT_POINTS',
    isOptional: true,
    needsUsers: true,
    load: async (_, domainID) => {
      const learning = await load(domainID);
      return learning.length ? { learning, records: [] } : undefined;
    },
  };
}
