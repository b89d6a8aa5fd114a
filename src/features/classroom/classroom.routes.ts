import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

const loadCalendar = () =>
  import('./training-calendar/training-calender.component').then(
    (file) => file.TrainingCalenderComponent,
  );

/** Classroom training. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'classroomtraining/RequestNewTraining',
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
    loadComponent: () => import('./agenda/agenda.component').then((file) => file.AgendaComponent),
  },
  { path: 'classroomtraining', loadComponent: loadCalendar },
  { path: 'classroomtraining/DataType/:DataType', loadComponent: loadCalendar },
];
const loadVenueEditor = () =>
  import('./venues/venue-editor.component').then((file) => file.VenueEditorComponent);

/** What trainings are put together from. */
export const adminRoutes: Routes = [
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
