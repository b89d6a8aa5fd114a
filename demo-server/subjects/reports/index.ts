import { filterLists } from '#demo-server/subjects/reports/filter-lists';
import { filterRows } from '#demo-server/subjects/reports/filter-rows';
import { ownReports } from '#demo-server/subjects/reports/own-reports';
import { quizRankings } from '#demo-server/subjects/reports/quiz-rankings';
import { reportFiles } from '#demo-server/subjects/reports/report-files';
import { reportRequests } from '#demo-server/subjects/reports/reports';
import { savedFilters } from '#demo-server/subjects/reports/saved-filters';
import { teamReports } from '#demo-server/subjects/reports/team-reports';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import type { Subject } from '#demo-server/world';
import { AdminReport } from '#protocol/reports/paths';

const filters: Subject = {
  pages: [
    page('reports/elearn/individual', 'Course reports', 'Individual report'),
    page('reports/elearn/mandatory', 'Course reports', 'Mandatory courses'),
    page('reports/elearn/organisation', 'Course reports', 'Organisation report'),
    page('reports/elearn/userfeedback', 'Course reports', 'User feedback'),
    page('reports/couponcodes', 'Course reports', 'Coupon codes'),
  ],
  administrators: { [`GET ${AdminReport.ReportFilter}`]: filterRows },
};

export const reports: readonly Subject[] = [
  filterLists,
  filters,
  ownReports,
  quizRankings,
  reportFiles,
  reportRequests,
  savedFilters,
  teamReports,
];
