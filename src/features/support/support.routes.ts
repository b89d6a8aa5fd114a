import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Tickets. */
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
