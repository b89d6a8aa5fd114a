import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Product requests, due diligence and compliance. */
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
