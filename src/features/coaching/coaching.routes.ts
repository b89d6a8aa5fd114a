import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** The coaching edition: what visitors reach, such as the way in, and what signed-in users do. */
export const coachingEntryRoutes: readonly PageRoute[] = [];
export const coachingRoutes: readonly PageRoute[] = [];
export const adminRoutes: Routes = [];
