import type { Route, Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';
import type { ReportPlan } from '#ui/report-frame/report-plan';
import type { SplashReport } from './splash/splash-report.service';

/** A page that consists of a report. */
function report(path: string, plan: () => Promise<ReportPlan>): Route {
  const loadComponent = () => import('./report-page').then((file) => file.ReportPage);
  return { path, loadComponent, resolve: { report: plan } };
}

/** Who has answered which splash page, told in one of several ways. */
function splashReport(path: string, report: SplashReport): Route {
  const loadComponent = () =>
    import('./splash/splash-report.component').then((file) => file.SplashReportComponent);
  return { path, loadComponent, data: { report } };
}

const courseReports = () => import('./course-reports');

/** Reports, dashboards and finished downloads. */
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
    loadComponent: () =>
      import('./dashboard/organisation-dashboard.component').then(
        (file) => file.OrganisationDashboardComponent,
      ),
  },
];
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
