import type { ActivatedRouteSnapshot, Route, Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';
import type { ReportPlan } from '#ui/report-frame/report-plan';

/** A page that consists of a report; the last part of its address may say which. */
function report(
  path: string,
  plan: (word: string) => Promise<ReportPlan | null | undefined>,
  first?: () => Promise<ReportPlan>,
): Route {
  const loadComponent = () => import('./report-page').then((file) => file.ReportPage);
  const named = ({ params }: ActivatedRouteSnapshot) =>
    plan(String(Object.values(params)[0] ?? '').trim().toUpperCase());
  return { path, loadComponent, resolve: { report: named, ...(first && { first }) } };
}

const assessmentReports = () => import('./assessment-reports');
const courseReports = () => import('./course-reports');
const libraryReports = () => import('./library-reports');
const pathReports = () => import('./path-reports');
const serviceReports = () => import('./service-reports');
const trainingReports = () => import('./training-reports');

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
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [
  report('reports/elearn/individual', async () => (await courseReports()).individual),
  report('reports/elearn/mandatory', async () => (await courseReports()).mandatory),
  report('reports/elearn/organisation', async () => (await courseReports()).organisation),
  report('reports/elearn/userfeedback', async () => (await courseReports()).userFeedback),
  report('reports/couponcodes', async () => (await courseReports()).couponCodes),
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
];
