/*
 * Maps the addresses of reports to pages that are fetched when somebody opens them, in separate
 * tables for entry, learner and admin addresses. Many admin routes come from `report`, which pairs
 * one shared page with resolvers that pick a plan; the page then draws whatever plan the route's
 * data holds. The splash routes share another page and pass it the name of a service operation
 * instead. The remaining routes name a component of their own, some with fixed texts in `data`.
 * Imports at the top are types alone, so reading these tables loads no page code.
 */
import type { ActivatedRouteSnapshot, Route, Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';
import type { ReportPlan } from '#ui/report-frame/report-plan';
import type { SplashReport } from './splash/splash-report.service';

/** The route of a page with a report. The last part of its address may name that. */
function report(
  path: string,
  plan: (word: string) => Promise<ReportPlan | null | undefined>,
  first?: () => Promise<ReportPlan>,
): Route {
  const loadComponent = () => import('./report-page').then((file) => file.ReportPage);
  // Resolves the plan from the last segment of the address, trimmed and in capitals, so the keys
  // of a plan table must be in capitals too. `reports/training/tmsfeedback` gives "TMSFEEDBACK",
  // which is a key of `byType`. A route without a parameter, such as `reports/support`, gets
  // "SUPPORT" here, and its plan function ignores the word.
  const named = ({ url }: ActivatedRouteSnapshot) =>
    plan((url.at(-1)?.path ?? '').trim().toUpperCase());
  // Angular runs these resolvers before the page opens and adds their results to the route's data
  // under the same keys, which is where `ReportPage` reads `report` and `first`. They run again
  // when a path parameter changes. Spreading an undefined `first` adds no key, so a route without
  // a default has no resolver for one.
  const resolve = { report: named, ...(first && { first }) };
  return { path, loadComponent, data: { followsAddress: true }, resolve };
}

/** The route of one of the reports on splash pages. */
function splashReport(path: string, report: SplashReport): Route {
  const loadComponent = () =>
    import('./splash/splash-report.component').then((file) => file.SplashReportComponent);
  // The value is the name of a method of the splash service, and the page calls that method by it.
  // The type `SplashReport` makes a misspelt name fail to compile.
  return { path, loadComponent, data: { report } };
}

/**
 * Each of these functions starts its import when a resolver calls it. A module that has been
 * loaded is kept, so several routes can share one without fetching it twice.
 */
const assessmentReports = () => import('./assessment-reports');
const courseReports = () => import('./course-reports');
const libraryReports = () => import('./library-reports');
/**
 * A name that `byName` lacks becomes null in the route below, and for null the page shows its
 * empty state rather than an earlier report.
 */
const pathReports = () => import('./path-reports');
const serviceReports = () => import('./service-reports');
/**
 * A word that `byType` lacks stays undefined, so the page keeps the plan on show or, if there is
 * none yet, takes `first`. Opening `reports/training/xyz` therefore shows the individual report,
 * while going there from the feedback report leaves that one in place.
 */
const trainingReports = () => import('./training-reports');

/** Reports, dashboards, and links to finished downloads. */
export const entryRoutes: readonly PageRoute[] = [
  {
    path: 'reportdownload/:reportDetailsID',
    isPlain: true,
    loadComponent: () =>
      import('./mailed-links/report-download.component').then(
        (file) => file.ReportDownloadComponent,
      ),
  },
  {
    path: 'importdownload/:fileid',
    isPlain: true,
    loadComponent: () =>
      import('./mailed-links/import-download.component').then(
        (file) => file.ImportDownloadComponent,
      ),
  },
];
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'dashboard',
    data: { breadcrumb: 'Topics', title: 'E-learn' },
    loadComponent: () =>
      import('./dashboard/organisation-dashboard.component').then(
        (file) => file.OrganisationDashboardComponent,
      ),
  },
  {
    path: 'report',
    loadComponent: () =>
      import('./learner-report/learner-report.component').then((file) => file.LearnerReport),
  },
];
/**
 * The router takes the first route that fits. A new fixed path below `reports/training/` or
 * `reports/learningpath/` must stand above the route with the parameter, or that route takes its
 * address as a report name.
 */
export const adminRoutes: Routes = [
  {
    path: 'learningpathreport/filter/:type',
    loadComponent: () =>
      import('./learning-paths/lp-report-filter.component').then(
        (file) => file.LPReportFilterComponent,
      ),
  },
  {
    path: 'learningpathreport/orgreport',
    loadComponent: () =>
      import('./learning-paths/lp-org-report.component').then((file) => file.LPOrgReportComponent),
  },
  {
    path: 'learningpathreport/summaryreport',
    loadComponent: () =>
      import('./learning-paths/lp-summary-report.component').then(
        (file) => file.LPSummaryReportComponent,
      ),
  },
  {
    path: 'learningpathreport/usertypewisereport',
    loadComponent: () =>
      import('./learning-paths/lp-user-type-wise-report.component').then(
        (file) => file.LPUserTypeWiseReportComponent,
      ),
  },
  {
    path: 'reports/interventionusers',
    loadComponent: () =>
      import('./chosen-people/li-users-report.component').then(
        (file) => file.LIUsersReportComponent,
      ),
  },
  {
    path: 'reports/audiencerules',
    loadComponent: () =>
      import('./chosen-people/audience-rule-report.component').then(
        (file) => file.AudienceRuleReportComponent,
      ),
  },
  report('reports/elearn/individual', async () => (await courseReports()).individual),
  report('reports/elearn/mandatory', async () => (await courseReports()).mandatory),
  report('reports/elearn/organisation', async () => (await courseReports()).organisation),
  report('reports/elearn/userfeedback', async () => (await courseReports()).userFeedback),
  report('reports/couponcodes', async () => (await courseReports()).couponCodes),
  {
    path: 'reports/elearn',
    // This fits `reports/elearn` alone. A route without children does not accept further segments,
    // so the router goes on to longer addresses such as `reports/elearn/compliance`, even though
    // they stand below.
    loadComponent: () => import('./course-users').then((file) => file.CourseUsers),
    data: { title: 'REPORT_COURSE_USERS', offers: ['clear'] },
  },
  {
    path: 'reports/elearn/feedback',
    loadComponent: () => import('./course-users').then((file) => file.CourseUsers),
    data: { title: 'REPORT_FEEDBACK_USERS', offers: ['choose', 'clear'] },
  },
  {
    path: 'reports/trainingrequests',
    loadComponent: () =>
      import('./training-requests/tms-new-request-report.component').then(
        (file) => file.TMSNewRequestReportComponent,
      ),
  },
  report('reports/assess/individual', async () => (await assessmentReports()).individual),
  report('reports/assess/organisation', async () => (await assessmentReports()).organisation),
  report('reports/assess/questionwise', async () => (await assessmentReports()).questionWise),
  report('reports/library', async () => (await libraryReports()).individual),
  report('reports/library/organisation', async () => (await libraryReports()).organisation),
  report(
    'reports/training/:type',
    async (type) => (await trainingReports()).byType[type],
    async () => (await trainingReports()).individual,
  ),
  report(
    'reports/learningpath/:reportName',
    async (name) => (await pathReports()).byName[name] ?? null,
  ),
  report('reports/referencedocuments', async () => (await pathReports()).referenceDocuments),
  report('reports/portalaccess', async () => (await serviceReports()).signIns),
  report('reports/support', async () => (await serviceReports()).support),
  report('reports/ojt', async () => (await serviceReports()).onTheJob),
  {
    path: 'reports/elearn/compliance',
    loadComponent: () =>
      import('./compliance/course-compliance-report.component').then(
        (file) => file.CourseComplianceReportComponent,
      ),
  },
  {
    path: 'reports/points/individual',
    loadComponent: () =>
      import('./points/points-indivisual-report.component').then(
        (file) => file.PointsIndivisualReportComponent,
      ),
  },
  {
    path: 'reports/points/organisation',
    loadComponent: () =>
      import('./points/point-organisation-report.component').then(
        (file) => file.PointOrganisationReportComponent,
      ),
  },
  splashReport('reports/splash', 'getIndivisualSplashReport'),
  splashReport('reports/splash/organisation', 'getSplashOrgReport'),
  splashReport('reports/splash/summary', 'getIndivisualSplashSummaryReport'),
];
