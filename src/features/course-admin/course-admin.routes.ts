import type { Routes } from '@angular/router';

/** Courses and library documents, and who gets them. */
export const adminRoutes: Routes = [
  {
    path: 'assignlibrarybyexcel',
    data: { kind: 'documents' },
    loadComponent: () =>
      import('#ui/assign-by-excel/assign-by-sheet-page').then((file) => file.AssignBySheetPage),
  },
  {
    path: 'assigncoursebyexcel',
    data: { kind: 'courses' },
    loadComponent: () =>
      import('#ui/assign-by-excel/assign-by-sheet-page').then((file) => file.AssignBySheetPage),
  },
];
