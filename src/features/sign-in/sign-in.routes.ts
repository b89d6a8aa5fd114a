import { LoginGuard } from '#core/guards';
import type { PageRoute } from '#core/routes';

/** Ways in and out. */
export const entryRoutes: readonly PageRoute[] = [
  {
    path: '',
    pathMatch: 'full',
    canActivate: [LoginGuard],
    loadComponent: () => import('./proxy/proxy.component').then((file) => file.ProxyComponent),
  },
  {
    path: 'login',
    canActivate: [LoginGuard],
    loadComponent: () => import('./login/auth.component').then((file) => file.AuthComponent),
  },
];
