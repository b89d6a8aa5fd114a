import type { Routes } from '@angular/router';

/** Learning paths and interventions, and who gets them. */
export const adminRoutes: Routes = [
  {
    path: 'interventions/reset',
    loadComponent: () =>
      import('./assignment-reset/deassignment-management.component').then(
        (file) => file.DeassignmentManagementComponent,
      ),
  },
  {
    path: 'assignlpbyexcel',
    data: { kind: 'paths' },
    loadComponent: () =>
      import('#ui/assign-by-excel/assign-by-sheet-page').then((file) => file.AssignBySheetPage),
  },
];
