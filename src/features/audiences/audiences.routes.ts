/*
 * Maps five administration paths to their pages, each fetched by a dynamic import when its route
 * is needed, so that the pages stay out of the bundle that holds this table. The paths are
 * distinct literals, so their order doesn't matter.
 */
import type { Routes } from '@angular/router';

/** Administration of audiences, their rules, and coupons. */
export const adminRoutes: Routes = [
  {
    path: 'audience/list',
    // `then` picks a named export, so renaming the class has to be followed here.
    loadComponent: () =>
      import('./audience-list/audience-management.component').then(
        (file) => file.AudienceManagementComponent,
      ),
  },
  {
    path: 'audience/conditions',
    loadComponent: () =>
      import('./conditions/rule-condition.component').then((file) => file.RuleConditionComponent),
  },
  {
    path: 'audience/rules',
    loadComponent: () =>
      import('./rules/audience-rule.component').then((file) => file.AudienceRuleComponent),
  },
  {
    path: 'coupons',
    loadComponent: () =>
      import('./coupons/coupon-management.component').then(
        (file) => file.CouponManagementComponent,
      ),
  },
  {
    path: 'users/tempdata',
    loadComponent: () =>
      import('./temp-users/user-temp-table-data-list.component').then(
        (file) => file.UserTempTableDataListComponent,
      ),
  },
];
