import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** Mails, their templates and their queue. */
export const learnerRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
