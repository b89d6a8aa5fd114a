import type { Routes } from '@angular/router';

/** Rights, menus and settings of the tenant. */
export const adminRoutes: Routes = [
  {
    path: 'authority/list',
    loadComponent: () =>
      import('./authority-list/authority-list.component').then(
        (file) => file.AuthorityListComponent,
      ),
  },
];
