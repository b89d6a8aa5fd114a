import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** The coaching edition. */
export const coachingRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
