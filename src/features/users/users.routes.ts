import type { Routes } from '@angular/router';

/** Users, companies and their masters. */
export const adminRoutes: Routes = [];
