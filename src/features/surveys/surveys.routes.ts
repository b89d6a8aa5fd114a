import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Feedback, surveys and engagement. */
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
