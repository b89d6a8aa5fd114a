import { LoginGuard } from '#core/guards';
import type { PageRoute } from '#core/routes';

const loadSignIn = () => import('./login/auth.component').then((file) => file.AuthComponent);

/** Ways in and out. */
export const entryRoutes: readonly PageRoute[] = [
  {
    path: '',
    pathMatch: 'full',
    canActivate: [LoginGuard],
    loadComponent: () => import('./proxy/proxy.component').then((file) => file.ProxyComponent),
  },
  { path: 'login', canActivate: [LoginGuard], loadComponent: loadSignIn },
  { path: 'b2chome', loadComponent: loadSignIn },
  { path: 'quenby/splash', loadComponent: loadSignIn },
  {
    path: 'b2cthirdpartylogin/:tpid',
    loadComponent: () =>
      import('./partner-login/third-party-login.component').then(
        (file) => file.ThirdPartyLoginComponent,
      ),
  },
  {
    path: 'logout',
    loadComponent: () => import('./logout/logout.component').then((file) => file.LogoutComponent),
  },
];
