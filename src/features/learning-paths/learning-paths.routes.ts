/*
 * Maps the addresses of learning paths to pages that load on demand. Business and portal learners
 * use the same addresses with different child pages, and the route's model tells which set holds.
 * The catalogue shares the business set.
 */
import type { Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';
import type { timelinePages } from './path-timeline/timeline-pages';

const loadList = () =>
  import('./path-list/learning-path-list.component').then((file) => file.LearningPathListComponent);
const loadLaunchPage = () =>
  import('./path-launch/master-details.component').then((file) => file.MasterDetailsComponent);

const loadTimeline = () =>
  import('./path-timeline/learning-path-details.component').then(
    (file) => file.LearningPathDetailsComponent,
  );

/**
 * One component serves several addresses and reads from the route's data which variant to show.
 * The key is checked against timelinePages through a type import, so a wrong name fails to compile
 * without loading that code early.
 */
const timeline = (path: string, timeline: keyof typeof timelinePages) => ({
  path: `${path}/:learningPathId`,
  data: { timeline },
  loadComponent: loadTimeline,
});

const pathPages: Routes = [
  timeline('details', 'details'),
  { path: 'masterdetails/:learningPathId', loadComponent: loadLaunchPage },
  timeline('withcoursedetails', 'withCourses'),
];
/**
 * Here "withcoursedetails" opens the launch page with a flag, not a timeline as in the business
 * set.
 */
const portalPages: Routes = [
  timeline('details', 'portal'),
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

/** The pages of the catalogue's learning paths. */
export const catalogueRoutes: Routes = [
  nestedPage('learningpath', loadList, pathPages),
  { path: 'classroomtraining', loadComponent: loadList }, // the learner's own paths
];
