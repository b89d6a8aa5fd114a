import { filterLists } from '#demo-server/subjects/reports/filter-lists';
import { filterRows } from '#demo-server/subjects/reports/filter-rows';
import type { Subject } from '#demo-server/world';
import { AdminReport } from '#protocol/reports/paths';

const filters: Subject = {
  administrators: { [`GET ${AdminReport.ReportFilter}`]: filterRows },
};

export const reports: readonly Subject[] = [filterLists, filters];
