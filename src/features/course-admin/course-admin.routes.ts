/*
 * Maps the paths of course and document administration to components that are fetched only when
 * their route is opened. The course editor and the document editor each serve two routes, with and
 * without an id in the path, and both routes carry the guard `leaveUploads`. The two pages for
 * assigning by Excel are one component, told apart by the route's `data`.
 */
import type { Routes } from '@angular/router';
import { leaveUploads } from '#ui/file-field/leave-uploads';

/**
 * One loader for both routes of the editor, so that they can't drift apart.
 */
const loadEditor = () =>
  import('./course-editor/elearn-admin.component').then((file) => file.ElearnAdminComponent);

const loadDocument = () =>
  import('./documents/library-document-editor.component').then(
    (file) => file.LibraryDocumentEditorComponent,
  );

/** Administration of courses and library documents, and their assignment. */
export const adminRoutes: Routes = [
  {
    path: 'coursetopics',
    loadComponent: () =>
      import('./topics/add-modify-topic.component').then((file) => file.AddModifyTopicComponent),
  },
  { path: 'addmodifycourse', loadComponent: loadEditor, canDeactivate: [leaveUploads] },
  {
    path: 'addmodifycourse/:refCourseID',
    loadComponent: loadEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'searchcourse',
    // Easily confused with `coursesearch` below: this one opens the search for administering
    // courses, the other the search for assigning them.
    loadComponent: () =>
      import('./course-search/admin-course-search.component').then(
        (file) => file.AdminCourseSearchComponent,
      ),
  },
  {
    path: 'coursesearch',
    loadComponent: () =>
      import('./assignment/course-search-for-assign.component').then(
        (file) => file.CourseSearchForAssignComponent,
      ),
  },
  {
    path: 'updatecoursestatusdetails',
    loadComponent: () =>
      import('./corrections/update-course-status-details.component').then(
        (file) => file.UpdateCourseStatusDetailsComponent,
      ),
  },
  {
    path: 'updatecoursestatus',
    // The router compares whole segments, so this path doesn't catch `updatecoursestatusdetails`,
    // whichever comes first.
    loadComponent: () =>
      import('./corrections/update-course-status.component').then(
        (file) => file.UpdateCourseStatusComponent,
      ),
  },
  {
    path: 'modifycoursestatus/:courseListData',
    // The parameter is part of the path, so `modifycoursestatus` alone doesn't match this route.
    loadComponent: () =>
      import('./course-status/course-status.component').then((file) => file.CourseStatusComponent),
  },
  {
    path: 'modifylibrarystatus',
    loadComponent: () =>
      import('./documents/library-status-page.component').then(
        (file) => file.LibraryStatusPageComponent,
      ),
  },
  { path: 'addmodifylibrary', loadComponent: loadDocument, canDeactivate: [leaveUploads] },
  {
    path: 'addmodifylibrary/:Ref_Document_ID',
    loadComponent: loadDocument,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'librarytopics',
    loadComponent: () =>
      import('./topics/library-topic-tree.component').then(
        (file) => file.LibraryTopicTreeComponent,
      ),
  },
  {
    path: 'searchlibrary',
    loadComponent: () =>
      import('./documents/library-assign-search-page.component').then(
        (file) => file.LibraryAssignSearchPageComponent,
      ),
  },
  {
    path: 'assignlibrarybyexcel',
    data: { kind: 'documents' },
    // The same component serves `assigncoursebyexcel`, so `kind` must be set on both routes; it is
    // all that differs besides the path.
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
