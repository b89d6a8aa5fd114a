/*
 * Ties the administration's paths to their pages and loads each page's code on demand. The router
 * calls `loadComponent` when a route is opened, and the callback imports the module and picks the
 * component class out of it.
 */
import type { Routes } from '@angular/router';

/**
 * Shared by the routes for adding and editing, of which only the latter supplies `authId`. The
 * module is fetched once, even if both are opened.
 */
const loadAuthorityEditor = () =>
  import('./authority-editor/authority-addmodify.component').then(
    (file) => file.AuthorityAddModifyComponent,
  );

/** Administration of rights, menus and settings. */
export const adminRoutes: Routes = [
  {
    path: 'authority/list',
    // The import stays inside the function: a static one at the top would pull the page into the
    // bundle that holds these routes.
    loadComponent: () =>
      import('./authority-list/authority-list.component').then(
        (file) => file.AuthorityListComponent,
      ),
  },
  { path: 'authority/add', loadComponent: loadAuthorityEditor },
  { path: 'authority/edit/:authId', loadComponent: loadAuthorityEditor },
  {
    path: 'tenant/menustructure',
    loadComponent: () =>
      import('./menu-structure/menu-structure.component').then(
        (file) => file.MenuStructureComponent,
      ),
  },
  {
    path: 'tenant/domainmodules',
    loadComponent: () =>
      import('./domain-modules/domain-module-assign.component').then(
        (file) => file.DomainModuleAssignComponent,
      ),
  },
  {
    path: 'tenant/globaladmin',
    // The class is a named export, so `then` has to take it from the module; renaming the class
    // means changing it here too.
    loadComponent: () => import('./global-admin/global-admin').then((file) => file.GlobalAdmin),
  },
  {
    path: 'tenant/holidays',
    loadComponent: () =>
      import('./calendar/holiday-management.component').then(
        (file) => file.HolidayManagementComponent,
      ),
  },
  {
    path: 'tenant/years',
    loadComponent: () =>
      import('./calendar/domain-year-mapping.component').then(
        (file) => file.DomainYearMappingComponent,
      ),
  },
  {
    path: 'tenant/settings',
    loadComponent: () =>
      import('./domain-setting/add-modify-switch.component').then(
        (file) => file.AddModifySwitchComponent,
      ),
  },
  {
    path: 'tenant/moduletypes',
    loadComponent: () =>
      import('./module-types/assign-module-type.component').then(
        (file) => file.AssignModuleTypeComponent,
      ),
  },
];
