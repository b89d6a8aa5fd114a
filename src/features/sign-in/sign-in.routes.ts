import type { Routes } from '@angular/router';

/** Ways in and out. */
export const entryRoutes: Routes = [
  {
    path: 'login',
    loadComponent: () => import('./login/auth.component').then((file) => file.AuthComponent),
  },
];
