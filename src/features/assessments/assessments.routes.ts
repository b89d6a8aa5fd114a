import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Assessments and their questions. */
export const entryRoutes: readonly PageRoute[] = [];
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
