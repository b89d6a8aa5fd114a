import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Assessments and their questions. */
export const entryRoutes: readonly PageRoute[] = [
  {
    path: 'launchassessment',
    loadComponent: () =>
      import('./assessment-launch.component').then((file) => file.AssessmentLaunch),
  },
];
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [
  {
    path: 'assess/assignbyexcel',
    data: { kind: 'assessments' },
    loadComponent: () =>
      import('#ui/assign-by-excel/assign-by-sheet-page').then((file) => file.AssignBySheetPage),
  },
];
