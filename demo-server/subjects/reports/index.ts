/*
 * Gathers the subjects of the reports into one list, and adds a subject of its own with menu pages
 * for reports and the request for their filters. The other subjects bring their own handlers, and
 * some their own pages, so this module holds only what is shared between reports.
 */
import { chosenPeople } from '#demo-server/subjects/reports/chosen-people';
import { compliance } from '#demo-server/subjects/reports/compliance';
import { dashboard } from '#demo-server/subjects/reports/dashboard';
import { filterLists } from '#demo-server/subjects/reports/filter-lists';
import { filterRows } from '#demo-server/subjects/reports/filter-rows';
import { moduleReports } from '#demo-server/subjects/reports/module-records';
import { ownReports } from '#demo-server/subjects/reports/own-reports';
import { pathReports } from '#demo-server/subjects/reports/path-reports';
import { pointReports } from '#demo-server/subjects/reports/point-reports';
import { quizRankings } from '#demo-server/subjects/reports/quiz-rankings';
import { reportFiles } from '#demo-server/subjects/reports/report-files';
import { reportRequests } from '#demo-server/subjects/reports/reports';
import { savedFilters } from '#demo-server/subjects/reports/saved-filters';
import { teamReports } from '#demo-server/subjects/reports/team-reports';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import type { Subject } from '#demo-server/world';
import { AdminReport } from '#protocol/reports/paths';

/**
 * The compliance page isn't listed here because its subject declares it; a page belongs in one of
 * the two places, not both. Some paths are the beginning of others, such as reports/elearn and
 * reports/elearn/individual, so a page can't be told by its first words alone. One request serves
 * the filters of all these reports, since filterRows chooses them by the module code and report
 * name in the query. It is listed for administrators only.
 */
const filters: Subject = {
  pages: [
    page('reports/elearn/individual', 'Course reports', 'Individual report'),
    page('reports/elearn/mandatory', 'Course reports', 'Mandatory courses'),
    page('reports/elearn/organisation', 'Course reports', 'Organisation report'),
    page('reports/elearn/userfeedback', 'Course reports', 'User feedback'),
    page('reports/couponcodes', 'Course reports', 'Coupon codes'),
    page('reports/elearn', 'Course reports', 'People in course reports'),
    page('reports/elearn/feedback', 'Course reports', 'People in feedback reports'),
    page('reports/assess/individual', 'Assessment reports', 'Individual report'),
    page('reports/assess/organisation', 'Assessment reports', 'Organisation report'),
    page('reports/assess/questionwise', 'Assessment reports', 'Question by question'),
    page('reports/library', 'Reports', 'Documents'),
    page('reports/library/organisation', 'Reports', 'Documents of the organisation'),
    page('reports/training/TMSINDIVIDUAL', 'Training reports', 'Individual report'),
    page('reports/training/TMSFEEDBACK', 'Training reports', 'Feedback'),
    page('reports/trainingrequests', 'Training reports', 'Trainings asked for'),
    page('reports/learningpath/LPINDIVIDUAL', 'Learning path reports', 'Individual report by mail'),
    page('reports/learningpath/LPSUMMARY', 'Learning path reports', 'Summary by mail'),
    page('reports/learningpath/LPORG', 'Learning path reports', 'Organisation report by mail'),
    page('reports/referencedocuments', 'Learning path reports', 'Reference documents'),
    page('reports/ojt', 'Reports', 'On-the-job training'),
    page('reports/portalaccess', 'Reports', 'Sign-ins'),
    page('reports/support', 'Reports', 'Support'),
  ],
  administrators: { [`GET ${AdminReport.ReportFilter}`]: filterRows },
};

/**
 * Importing a subject above isn't enough: its pages and requests are part of this export only once
 * it stands in this list. That also holds for `filters`, the one subject that is defined here.
 */
export const reports: readonly Subject[] = [
  chosenPeople,
  compliance,
  dashboard,
  filterLists,
  filters,
  moduleReports,
  ownReports,
  pathReports,
  pointReports,
  quizRankings,
  reportFiles,
  reportRequests,
  savedFilters,
  teamReports,
];
