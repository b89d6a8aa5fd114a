import type { Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';

const loadList = () =>
  import('./path-list/learning-path-list.component').then((file) => file.LearningPathListComponent);
const loadDetails = () =>
  import('./path-details/learning-path-details.component').then(
    (file) => file.LearningPathDetailsComponent,
  );
const loadLaunchPage = () =>
  import('./path-launch/master-details.component').then((file) => file.MasterDetailsComponent);

const loadTimeline = () =>
  import('./path-timeline/learning-path-details-golf.component').then(
    (file) => file.LearningPathDetailsGolfComponent,
  );

const pathPages: Routes = [
  { path: 'details/:learningPathId', loadComponent: loadDetails },
  { path: 'masterdetails/:learningPathId', loadComponent: loadLaunchPage },
  { path: 'withcoursedetails/:learningPathId', loadComponent: loadTimeline },
];
const portalPages: Routes = [
  { path: 'details/:learningPathId', loadComponent: loadTimeline },
  { path: 'masterdetails/:learningPathId', loadComponent: loadLaunchPage },
  {
    path: 'withcoursedetails/:learningPathId',
    data: { listsCourses: true },
    loadComponent: loadLaunchPage,
  },
];

/** Learning paths. */
export const learnerRoutes: readonly PageRoute[] = [
  { ...nestedPage('learningpath', loadList, pathPages), model: 'b2b' },
  { ...nestedPage('gamification', loadList, pathPages), model: 'b2b' },
  { ...nestedPage('learningpath', loadList, portalPages), model: 'b2c' },
  { ...nestedPage('gamification', loadList, portalPages), model: 'b2c' },
];

/** The same pages with what nobody has assigned. */
export const catalogueRoutes: Routes = [nestedPage('learningpath', loadList, pathPages)];
