import type { PageRoute } from '#core/routes';

const loadHome = () => import('./index/home.component').then((file) => file.HomeComponent);

/** Home pages, profile, information pages and search. */
export const learnerRoutes: readonly PageRoute[] = [{ path: 'index', loadComponent: loadHome }];

/** Where administrators begin. */
export const adminHome: PageRoute = { path: '', pathMatch: 'full', loadComponent: loadHome };
