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
];
export const adminRoutes: Routes = [];
