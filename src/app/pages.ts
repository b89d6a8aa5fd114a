/*
 * Joins the route tables into one list that the router tries from top to bottom. Entry pages come
 * first, outside the guards; then redirects for forum and administration, which would otherwise be
 * caught by the business models below them. The models and the administration guard their
 * children. In the coaching branch the guard sits on an inner row with an empty path, so that its
 * entry pages stay open to visitors. What nothing else has matched reaches the last row, where a
 * guard looks for the page that was meant before PartnerEntry takes over.
 */
import { inject, Injector } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  type RedirectFunction,
  Router,
  type Routes,
} from '@angular/router';
import { AdminGuard, AuthGuard } from '#core/guards';
import { askBeforeLeaving } from '#core/leaving';
import { addressTree, type PageRoute, redirectKeeping } from '#core/routes';
import { coachingEntryRoutes } from '#features/coaching/coaching.routes';
import { withTrail, withTrailBack } from './administration/menu-trail';
import { entryRoutes } from './features';
import { inFrames } from './frames/in-frames';
import { adminPages, learnerPages } from './page-tables';

/** Visitors who aren't signed in must reach these too, so they stand before the business models. */
const notFoundPages: readonly PageRoute[] = [
  {
    path: 'selector',
    loadComponent: () =>
      import('./support-page/selector.component').then((file) => file.SelectorComponent),
  },
  {
    path: 'rootederror',
    loadComponent: () =>
      import('./not-found/device-error.component').then((file) => file.DeviceErrorComponent),
  },
  {
    path: '404',
    loadComponent: () =>
      import('./not-found/not-found.component').then((file) => file.NotFoundComponent),
  },
  ...['', 'b2b/', 'b2c/', 'quenby/'].map((prefix): PageRoute => ({
    path: `${prefix}b2cnotfound`,
    frame: 'b2c',
    // PartnerCheck leads to this page below the current model, PartnerEntry without a prefix. The
    // prefixed forms have to be matched here, since below a model AuthGuard would stand in the
    // way.
    loadComponent: () =>
      import('./not-found/not-found-b2c.component').then((file) => file.NotFoundb2cComponent),
  })),
];

/** Leads to the whole address. Its code loads for such addresses only. */
function whole(find: 'findPage' | 'findMenuEntry') {
  // The router awaits this guard, and what the chosen method of MissingPrefix answers is the
  // guard's own verdict.
  return async (page: ActivatedRouteSnapshot) => {
    // inject() works only until the first await. The injector is taken beforehand, so that the
    // service can still be got once its code has arrived.
    const injector = inject(Injector);
    const { MissingPrefix } = await import('./missing-prefix');
    return injector.get(MissingPrefix)[find](page);
  };
}

/**
 * Two rows share the path "subpagelist/:menuID": the first takes the bare menu entry, the second
 * the pages below it. "**" has neither a component nor children, so everything there rests on its
 * guard.
 */
const administration: Routes = [
  { path: 'subpagelist', pathMatch: 'full', redirectTo: '' },
  ...inFrames(
    [
      {
        path: '',
        pathMatch: 'full',
        loadComponent: () => import('./administration/admin-home').then((file) => file.AdminHome),
      },
      {
        path: 'search',
        loadComponent: () =>
          import('./administration/admin-global-search.component').then(
            (file) => file.AdminGlobalSearchComponent,
          ),
      },
      {
        path: 'error',
        loadComponent: () =>
          import('./not-found/not-found-admin.component').then(
            (file) => file.NotFoundAdminComponent,
          ),
      },
      {
        path: 'noaccess',
        loadComponent: () =>
          import('./not-found/no-access.component').then((file) => file.NoAccessComponent),
      },
      {
        path: 'subpagelist/:menuID',
        pathMatch: 'full',
        // Because of "full", subpagelist/7 opens here while subpagelist/7/search goes on to the
        // next row, which matches by prefix.
        loadComponent: () => import('./administration/sub-page').then((file) => file.SubPage),
      },
      {
        path: 'subpagelist/:menuID',
        canActivate: [withTrail],
        canActivateChild: [withTrailBack],
        children: adminPages,
      },
      {
        path: '**',
        canActivate: [whole('findMenuEntry')],
        children: [],
      },
    ],
    'learner',
  ),
];

/** Older addresses begin with a word that means nothing today. */
const withoutFirstWord: RedirectFunction = ({ url, queryParams }) =>
  addressTree(inject(Router), `/${url.slice(1).join('/')}`, queryParams);

/** Forum and administration belong to no business model, though older links and trails name one. */
const besideModels: Routes = ['b2b', 'b2c', 'quenby'].flatMap((model) =>
  ['admin', 'forum'].map((page) => ({
    path: `${model}/${page}`,
    redirectTo: withoutFirstWord,
  })),
);

/** Every address but those of the sign-in, in the order in which they are tried. */
export const pages: Routes = askBeforeLeaving([
  ...inFrames([...entryRoutes, ...notFoundPages], 'none'),
  ...besideModels,
  { path: 'b2b', canActivateChild: [AuthGuard], children: learnerPages.b2b },
  { path: 'b2c', canActivateChild: [AuthGuard], children: learnerPages.b2c },
  {
    path: 'quenby',
    children: [
      ...inFrames(coachingEntryRoutes, 'none'),
      {
        path: '',
        canActivateChild: [AuthGuard],
        children: learnerPages.b2b,
      },
    ],
  },
  { path: 'admin', canActivateChild: [AdminGuard], children: administration },
  { path: 'subpagelist', redirectTo: 'admin/subpagelist' },
  { path: 'managepassword', pathMatch: 'full', redirectTo: 'forgotpassword' },
  { path: 'b2cthirdpartylogin', pathMatch: 'full', redirectTo: 'b2chome' },
  {
    path: 'learningpathsummaryreport',
    pathMatch: 'full',
    redirectTo: redirectKeeping('/admin/learningpathreport/filter/summaryreport'),
  },
  { path: 'b2croot', redirectTo: withoutFirstWord },
  { path: 'approot', redirectTo: withoutFirstWord },
  {
    path: '**',
    canActivate: [whole('findPage')],
    // Comes into play when findPage lets the address pass. "**" hands over all words of the
    // address, of which PartnerEntry reads the first.
    loadComponent: () => import('./partner-entry/partner-entry').then((file) => file.PartnerEntry),
  },
]);
