/*
 * Route tables for playing and managing downloads. Each page's code is imported only when its
 * route is opened, so it doesn't weigh on the start of the app.
 */
import type { PageRoute } from '#core/routes';

/** Downloaded courses, and the windows that play them. */
export const entryRoutes: readonly PageRoute[] = [
  {
    path: 'launchscorm',
    loadComponent: () =>
      import('./launch-scorm/launchscorm.component').then((file) => file.LaunchScormComponent),
  },
  {
    path: 'launchmedia',
    loadComponent: () =>
      import('./launch-media.component').then((file) => file.LaunchMediaComponent),
  },
];
/**
 * Kept apart from the windows above, which have no breadcrumb or title.
 */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'download',
    data: { breadcrumb: 'ManageDownload', title: 'ManageDownload' },
    loadComponent: () =>
      import('./downloads/manage-download.component').then((file) => file.ManageDownloadComponent),
  },
];
