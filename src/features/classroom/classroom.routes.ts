/*
 * Assigns addresses to the pages of classroom trainings, in one list for learners and one for
 * administrators. The components are imported dynamically, so their code is fetched when a route
 * is first opened and not with the start of the program. Where several addresses lead to the same
 * component, their routes share a loader defined above the list.
 */
import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/**
 * Used with and without `:DataType`, so the calendar has to cope with an address that lacks this
 * parameter.
 */
const loadCalendar = () =>
  import('./training-calendar/training-calender.component').then(
    (file) => file.TrainingCalenderComponent,
  );

/** The learners' pages of classroom trainings. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'classroomtraining/RequestNewTraining',
    // An import yields the whole module, so the component has to be picked by its exported name.
    // Renaming the class means changing it here too.
    loadComponent: () =>
      import('./request-training/request-new-training.component').then(
        (file) => file.RequestNewTrainingComponent,
      ),
  },
  {
    path: 'qrcodescanner',
    loadComponent: () => import('./scanner/qr-code.component').then((file) => file.QRCodeComponent),
  },
  {
    path: 'classroomtraining/agenda/:trainingBatchID/:userType',
    // Both parameters are required: an address that ends after the batch doesn't match this path.
    loadComponent: () => import('./agenda/agenda.component').then((file) => file.AgendaComponent),
  },
  { path: 'classroomtraining', loadComponent: loadCalendar },
  { path: 'classroomtraining/DataType/:DataType', loadComponent: loadCalendar },
];
/**
 * Shared by `addvenue` alone and `addvenue/:venueDetailID`, so one editor serves addresses with
 * and without a venue.
 */
const loadVenueEditor = () =>
  import('./venues/venue-editor.component').then((file) => file.VenueEditorComponent);

/**
 * Serves three addresses: without a batch, with one, and with a batch and a user type. Paths are
 * tried in order, so a fixed path such as `classroomtraining/tmsadminview/new` would have to stand
 * before the one with `:trainingBatchID`, which would otherwise take "new" for an id.
 */
const loadBatchEditor = () =>
  import('./batch-editor/tms-admin-view.component').then((file) => file.TMSAdminViewComponent);

/**
 * The parameter is spelled `batch_Id` in this route, unlike `trainingBatchID` in others, and the
 * router passes it on under exactly that name.
 */
const loadAttendanceUpload = () =>
  import('./batch-assignment/attendance-upload.component').then(
    (file) => file.AttendanceUploadComponent,
  );

/**
 * Shared by the address without a template and the one with `:templateId`.
 */
const loadTemplateEditor = () =>
  import('./templates/template-editor.component').then((file) => file.TemplateEditorComponent);

/** Administration of trainings, and of the lists in their form. */
export const adminRoutes: Routes = [
  {
    path: 'classroomtraining/addmodifytraining',
    loadComponent: () =>
      import('./batch-list/training-batch-list.component').then(
        (file) => file.TrainingBatchListComponent,
      ),
  },
  { path: 'classroomtraining/tmsadminview', loadComponent: loadBatchEditor },
  { path: 'classroomtraining/tmsadminview/:trainingBatchID', loadComponent: loadBatchEditor },
  {
    path: 'classroomtraining/tmsadminview/:trainingBatchID/:userType',
    loadComponent: loadBatchEditor,
  },
  {
    path: 'searchtraining',
    loadComponent: () =>
      import('./batch-assignment/search-training.component').then(
        (file) => file.SearchTrainingComponent,
      ),
  },
  {
    path: 'searchtrainingattend',
    loadComponent: () =>
      import('./batch-assignment/search-attendance.component').then(
        (file) => file.SearchAttendanceComponent,
      ),
  },
  {
    path: 'usersearch',
    data: { next: ['tmsassign'] },
    // `next` holds the first segment of the `tmsassign/:params` route below, so renaming that
    // segment concerns this entry too.
    loadComponent: () =>
      import('./batch-assignment/batch-search-user.component').then(
        (file) => file.BatchSearchUserComponent,
      ),
  },
  {
    path: 'tmsassign/:params',
    // `:params` takes exactly one segment. A "/" within the value has to be encoded, and
    // `tmsassign` without a value doesn't match.
    loadComponent: () =>
      import('./batch-assignment/tms-assign-deassign.component').then(
        (file) => file.TMSAssignDeassignComponent,
      ),
  },
  {
    path: 'assignbyimport',
    loadComponent: () =>
      import('./batch-assignment/tms-assign-by-excel.component').then(
        (file) => file.TMSAssignByExcelComponent,
      ),
  },
  { path: 'attendanceupload', loadComponent: loadAttendanceUpload },
  { path: 'attendanceupload/:batch_Id', loadComponent: loadAttendanceUpload },
  {
    path: 'classroomtraining/trainingnames',
    loadComponent: () =>
      import('./training-names/training-names.component').then(
        (file) => file.TrainingNamesComponent,
      ),
  },
  {
    path: 'classroomtraining/categories',
    loadComponent: () =>
      import('./categories/categories.component').then((file) => file.CategoriesComponent),
  },
  {
    path: 'classroomtraining/templatelist',
    loadComponent: () =>
      import('./templates/template-list.component').then((file) => file.TemplateListComponent),
  },
  { path: 'classroomtraining/admintemplate', loadComponent: loadTemplateEditor },
  { path: 'classroomtraining/admintemplate/:templateId', loadComponent: loadTemplateEditor },
  {
    path: 'venuelist',
    loadComponent: () =>
      import('./venues/venue-list.component').then((file) => file.VenueListComponent),
  },
  { path: 'addvenue', loadComponent: loadVenueEditor },
  { path: 'addvenue/:venueDetailID', loadComponent: loadVenueEditor },
  {
    path: 'venueimport',
    loadComponent: () =>
      import('./venue-import/venue-import.component').then((file) => file.VenueImportComponent),
  },
  {
    path: 'trainerimport',
    loadComponent: () =>
      import('./trainer-import/trainer-import.component').then(
        (file) => file.TrainerImportComponent,
      ),
  },
];
