import type { Routes } from '@angular/router';

/** Audiences, their rules, and coupons. */
export const adminRoutes: Routes = [
  {
    path: 'audience/list',
    loadComponent: () =>
      import('./audience-list/audience-management.component').then(
        (file) => file.AudienceManagementComponent,
      ),
  },
];
