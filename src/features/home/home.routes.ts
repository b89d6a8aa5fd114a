import type { PageRoute } from '#core/routes';
import { leadOn } from './index/home-guard';

const loadHome = () => import('./index/home.component').then((file) => file.HomeComponent);
const loadPlainIndex = () =>
  import('./plain-index/index-b2c.component').then((file) => file.Indexb2cComponent);

/** Home pages, profile, information pages and search. */
export const learnerRoutes: readonly PageRoute[] = [
  { path: 'index', model: 'b2b', canActivate: [leadOn], loadComponent: loadHome },
  { path: 'index', model: 'b2c', loadComponent: loadPlainIndex },
  { path: 'widgets', model: 'b2b', frame: 'b2c', canActivate: [leadOn], loadComponent: loadHome },
  {
    path: 'annualcertification',
    loadComponent: () =>
      import('./profile/annual-declaration.component').then(
        (file) => file.AnnualDeclarationComponent,
      ),
  },
  {
    path: 'user/profile',
    loadComponent: () =>
      import('./profile/user-profile.component').then((file) => file.UserProfileComponent),
  },
];
