import type { Route, Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';

const loadList = () =>
  import('./path-list/learning-path-list.component').then((file) => file.LearningPathListComponent);
const loadDetails = () =>
  import('./path-details/learning-path-details.component').then(
    (file) => file.LearningPathDetailsComponent,
  );
const loadLaunchPage = () =>
  import('./path-launch/master-details.component').then((file) => file.MasterDetailsComponent);

const pathPages: Routes = [
  { path: 'details/:learningPathId', loadComponent: loadDetails },
  { path: 'masterdetails/:learningPathId', loadComponent: loadLaunchPage },
];
const coursesPage: Route = {
  path: 'withcoursedetails/:learningPathId',
  data: { listsCourses: true },
  loadComponent: loadLaunchPage,
};

/** Learning paths. */
export const learnerRoutes: readonly PageRoute[] = [
  { ...nestedPage('learningpath', loadList, pathPages), model: 'b2b' },
  { ...nestedPage('learningpath', loadList, [...pathPages, coursesPage]), model: 'b2c' },
];

/** The same pages with what nobody has assigned. */
export const catalogueRoutes: Routes = [nestedPage('learningpath', loadList, pathPages)];
