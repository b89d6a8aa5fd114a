import type { PageRoute } from '#core/routes';

/** Home pages, profile, information pages and search. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'index',
    loadComponent: () => import('./index/home.component').then((file) => file.HomeComponent),
  },
];
