import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Reports, dashboards and finished downloads. */
export const entryRoutes: readonly PageRoute[] = [];
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
