import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** The calculator for kitchen fittings. */
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
