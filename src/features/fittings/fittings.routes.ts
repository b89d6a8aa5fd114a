/*
 * Lists the addresses of the fittings calculator in two sets, one for its users and one for
 * administration. Each page is loaded by a dynamic import when its route is first opened, so its
 * code stays out of the bundle that starts the app. The paths are also used as plain text
 * elsewhere, so a changed path has to be changed there, too.
 */
import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/**
 * Shared by the two door weight routes, which differ only in whether the address names a topic.
 */
const doorWeight = () =>
  import('./door-weight/door-weight-cal.component').then((file) => file.DoorWeightCalComponent);

/** The calculator for kitchen fittings. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'bomcalhome',
    model: 'b2b',
    loadComponent: () =>
      import('./home/bom-cal-home.component').then((file) => file.BomCalHomeComponent),
  },
  {
    path: 'bomcalwishlist',
    model: 'b2b',
    loadComponent: () =>
      import('./wish-list/wish-list.component').then((file) => file.WishListComponent),
  },
  {
    path: 'kitchenfittings/:topicID',
    model: 'b2b',
    // The topic id in the address decides what the page shows, so one component serves many
    // topics.
    loadComponent: () =>
      import('./kitchen-fittings/bom-cal-kitchen-fitting.component').then(
        (file) => file.BomCalKitchenFittingComponent,
      ),
  },
  {
    path: 'velmora/:topicID',
    model: 'b2b',
    loadComponent: () =>
      import('./velmora/bom-cal-velmora.component').then((file) => file.BomCalVelmoraComponent),
  },
  {
    path: 'serlunaconfigurator',
    model: 'b2b',
    frame: 'none',
    // `SerlunaComponent` builds the link to its own window from this path and compares it with the
    // current address.
    loadComponent: () =>
      import('./drawer/serluna-page.component').then((file) => file.SerlunaPageComponent),
  },
  { path: 'doorweight', model: 'b2b', loadComponent: doorWeight },
  { path: 'doorweight/:topicID', model: 'b2b', loadComponent: doorWeight },
];
/**
 * These are plain Angular routes without the `model` that the routes above carry, and their paths
 * are relative to wherever they are mounted.
 */
export const adminRoutes: Routes = [
  {
    path: 'calculator/designcenters',
    loadComponent: () =>
      import('./admin/manage-design-center.component').then(
        (file) => file.ManageDesignCenterComponent,
      ),
  },
  {
    path: 'calculator/masterdata',
    loadComponent: () =>
      import('./admin/master-data-import.component').then((file) => file.MasterDataImportComponent),
  },
  {
    path: 'reports/calculator/articles',
    loadComponent: () =>
      import('./reports/articleps-report.component').then((file) => file.ArticlepsReportComponent),
  },
  {
    path: 'reports/calculator/access',
    loadComponent: () =>
      import('./reports/user-access-report.component').then(
        (file) => file.UserAccessReportComponent,
      ),
  },
  {
    path: 'reports/calculator/wishlist',
    loadComponent: () =>
      import('./reports/wish-list-report.component').then((file) => file.WishListReportComponent),
  },
];
