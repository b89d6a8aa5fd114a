/*
 * Ties the paths for administering users, companies and their masters to the components that show
 * them. Every entry fetches its component through a dynamic import when the route is needed, which
 * keeps the code of the pages out of the chunk with this table. Only the two builds from
 * details-build are imported at once, because they are values in the data of routes.
 */
import type { Routes } from '@angular/router';
import { basicDetails, wholeDetails } from './details/details-build';

/** Administration of users, companies and their masters. */
export const adminRoutes: Routes = [
  {
    path: 'users/addmodify',
    // The import has to stay inside the function, or it would run as soon as this table is read.
    // The class is picked by name, so renaming it means changing the route too.
    loadComponent: () =>
      import('./person/add-modify-user.component').then((file) => file.AddModifyUserComponent),
  },
  {
    path: 'users/list',
    loadComponent: () =>
      import('./user-search/user-search.component').then((file) => file.UserSearchComponent),
  },
  {
    path: 'users/details',
    data: { build: wholeDetails },
    // Shares its component with users/basicdetails. The two routes differ only in the `build` of
    // their data, so a change to the component affects both.
    loadComponent: () =>
      import('./details/add-modify-user-details.component').then(
        (file) => file.AddModifyUserDetailsComponent,
      ),
  },
  {
    path: 'users/basicdetails',
    data: { build: basicDetails },
    loadComponent: () =>
      import('./details/add-modify-user-details.component').then(
        (file) => file.AddModifyUserDetailsComponent,
      ),
  },
  {
    path: 'users/import',
    loadComponent: () =>
      import('./import/user-import.component').then((file) => file.UserImportComponent),
  },
  {
    path: 'users/historicaldata',
    loadComponent: () =>
      import('./import/historical-data-import.component').then(
        (file) => file.HistoricalDataImportComponent,
      ),
  },
  {
    path: 'users/masters',
    loadComponent: () =>
      import('./definitions/add-modify-user-master.component').then(
        (file) => file.AddModifyUserMasterComponent,
      ),
  },
  {
    path: 'users/masterdata',
    loadComponent: () =>
      import('./definitions/add-modify-user-master-data.component').then(
        (file) => file.AddModifyUserMasterDataComponent,
      ),
  },
  {
    path: 'companies/addmodify',
    // The paths for companies end like those for users but lead to components of their own.
    loadComponent: () =>
      import('./person/add-modify-company.component').then(
        (file) => file.AddModifyCompanyComponent,
      ),
  },
  {
    path: 'companies/masters',
    loadComponent: () =>
      import('./definitions/add-modify-company-master.component').then(
        (file) => file.AddModifyCompanyMasterComponent,
      ),
  },
  {
    path: 'companies/masterdata',
    loadComponent: () =>
      import('./definitions/add-modify-company-master-data.component').then(
        (file) => file.AddModifyCompanyMasterDataComponent,
      ),
  },
];
