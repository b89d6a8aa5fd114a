/*
 * Maps the addresses of learning path administration to pages whose code is imported when the
 * router asks for it. The editors share one loader between their two routes, without and with
 * `:lpId`, and carry the guard `leaveUploads`. No two entries match the same address, so their
 * order is free.
 */
import type { Routes } from '@angular/router';
import { leaveUploads } from '#ui/file-field/leave-uploads';

/**
 * `:lpId` holds the path's number encrypted, as the editor's tests build it; an encrypted 0 opens
 * the editor for a new path.
 */
const blendedEditor = () =>
  import('./path-editor/add-modify-blended.component').then(
    (file) => file.AddModifyBlendedComponent,
  );
const masterEditor = () =>
  import('./path-editor/add-modify-master.component').then((file) => file.AddModifyMasterComponent);

/**
 * The addresses with plain `learningpath` lead to assessment paths, in the list as well as in the
 * editor; blended and master paths have a prefix of their own.
 */
const assessmentPathEditor = () =>
  import('./assessment-path/add-learning-path.component').then(
    (file) => file.AddLearningPathComponent,
  );

/** Administration of learning paths and groups, and their assignment. */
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
    // This page lies in the shared UI folder, so `data.kind` is what the route tells it about its
    // use here.
    loadComponent: () =>
      import('#ui/assign-by-excel/assign-by-sheet-page').then((file) => file.AssignBySheetPage),
  },
  {
    path: 'blendedlearningpath/list',
    loadComponent: () =>
      import('./path-lists/blended-learning-path-list.component').then(
        (file) => file.BlendedLearningPathListComponent,
      ),
  },
  {
    path: 'blendedlearningpath/addmodify',
    loadComponent: blendedEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'blendedlearningpath/addmodify/:lpId',
    loadComponent: blendedEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'masterlearningpath/addmodify',
    loadComponent: masterEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'masterlearningpath/addmodify/:lpId',
    loadComponent: masterEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'masterlearningpath/list',
    loadComponent: () =>
      import('./path-lists/master-learning-path-list.component').then(
        (file) => file.MasterLearningPathListComponent,
      ),
  },
  {
    path: 'learningpath/list',
    loadComponent: () =>
      import('./path-lists/assessment-path-list').then((file) => file.AssessmentPathList),
  },
  {
    path: 'learningpath/addmodify',
    loadComponent: assessmentPathEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'learningpath/addmodify/:lpId',
    loadComponent: assessmentPathEditor,
    canDeactivate: [leaveUploads],
  },
  {
    path: 'searchlp',
    loadComponent: () =>
      import('./path-lists/path-assignment-search').then((file) => file.PathAssignmentSearch),
  },
  {
    path: 'equivalencelist',
    loadComponent: () =>
      import('./equivalences/list-equivalence-module.component').then(
        (file) => file.ListEquivalenceModuleComponent,
      ),
  },
  {
    path: 'equivalence',
    // The router compares whole segments, so this entry doesn't catch `equivalencelist`, just as
    // `interventions/assign` doesn't catch `interventions/assigngroups`.
    loadComponent: () =>
      import('./equivalences/add-modify-equivalence.component').then(
        (file) => file.AddModifyEquivalenceComponent,
      ),
  },
  {
    path: 'interventions/addgroup',
    loadComponent: () =>
      import('./groups/learning-intervention.component').then(
        (file) => file.LearningInterventionComponent,
      ),
  },
  {
    path: 'interventions/groups',
    loadComponent: () =>
      import('./groups/learning-intervention-group-list.component').then(
        (file) => file.LearningInterventionGroupListComponent,
      ),
  },
  {
    path: 'interventions/assign',
    loadComponent: () =>
      import('./assignment/assign-li-users.component').then((file) => file.AssignLiUsersComponent),
  },
  {
    path: 'interventions/assigngroups',
    loadComponent: () =>
      import('./assignment/li-group-user-assign.component').then(
        (file) => file.LiGroupUserAssignComponent,
      ),
  },
  {
    path: 'learningpath/searchuser',
    data: { next: ['learningpath', 'assignlp'] },
    // The two words in `next` equal the first segments of the route below. Whoever renames that
    // route has to change them too.
    loadComponent: () =>
      import('./assignment/admin-search-user.component').then(
        (file) => file.AdminSearchUserComponent,
      ),
  },
  {
    path: 'learningpath/assignlp/:param',
    // The parameter is required: `learningpath/assignlp` alone matches nothing in this table.
    loadComponent: () =>
      import('./assignment/assign-lp.component').then((file) => file.AssignLpComponent),
  },
];
