import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Feedback, surveys and engagement. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'feedback/feedbacklist',
    loadComponent: () =>
      import('./feedback-list/agenda-feedback-list.component').then(
        (file) => file.AgendaFeedbackListComponent,
      ),
  },
  {
    path: 'feedback/feedbackform/:formID/:ffId/:mffId',
    loadComponent: () => import('./feedback-form/feedback-page').then((file) => file.FeedbackPage),
  },
  {
    path: 'managerfeedback',
    loadComponent: () =>
      import('./manager-feedback/manager-feedback.component').then(
        (file) => file.ManagerFeedbackComponent,
      ),
  },
];
export const adminRoutes: Routes = [
  {
    path: 'feedbackimport',
    loadComponent: () =>
      import('./feedback-import/feedback-import.component').then(
        (file) => file.FeedbackImportComponent,
      ),
  },
  {
    path: 'feedbacksurvey',
    loadComponent: () =>
      import('./form-builder/index.component').then((file) => file.IndexComponent),
  },
];
