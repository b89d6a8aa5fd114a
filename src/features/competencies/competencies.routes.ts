import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Competencies, needs analysis and on-the-job training. */
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
