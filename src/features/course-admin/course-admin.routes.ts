import type { Routes } from '@angular/router';

/** Courses and library documents, and who gets them. */
export const adminRoutes: Routes = [
  {
    path: 'coursetopics',
    loadComponent: () =>
      import('./course-topics/add-modify-topic.component').then(
        (file) => file.AddModifyTopicComponent,
      ),
  },
  {
    path: 'modifycoursestatus/:courseListData',
    loadComponent: () =>
      import('./course-status/course-status.component').then((file) => file.CourseStatusComponent),
  },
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
