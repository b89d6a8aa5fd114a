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
    path: 'report',
    loadComponent: () =>
      import('./learner-report/learner-report.component').then((file) => file.LearnerReport),
  },
];
export const adminRoutes: Routes = [
  report('reports/elearn/individual', async () => (await courseReports()).individual),
  report('reports/elearn/mandatory', async () => (await courseReports()).mandatory),
  report('reports/elearn/organisation', async () => (await courseReports()).organisation),
  report('reports/elearn/userfeedback', async () => (await courseReports()).userFeedback),
  report('reports/couponcodes', async () => (await courseReports()).couponCodes),
  splashReport('reports/splash', 'getIndivisualSplashReport'),
  splashReport('reports/splash/organisation', 'getSplashOrgReport'),
  splashReport('reports/splash/summary', 'getIndivisualSplashSummaryReport'),
];
