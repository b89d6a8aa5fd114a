import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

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
    loadComponent: () =>
      import('./kitchen-fittings/bom-cal-kitchen-fitting.component').then(
        (file) => file.BomCalKitchenFittingComponent,
      ),
  },
];
export const adminRoutes: Routes = [];
