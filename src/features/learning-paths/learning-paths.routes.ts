import type { PageRoute } from '#core/routes';

const loadLaunchPage = () =>
  import('./path-launch/master-details.component').then((file) => file.MasterDetailsComponent);

const loadTimeline = () =>
  import('./path-timeline/learning-path-details-golf.component').then(
    (file) => file.LearningPathDetailsGolfComponent,
  );

/** Learning paths. */
export const learnerRoutes: readonly PageRoute[] = [
  { path: 'learningpath/masterdetails/:learningPathId', loadComponent: loadLaunchPage },
  {
    path: 'learningpath/withcoursedetails/:learningPathId',
    model: 'b2c',
    data: { listsCourses: true },
    loadComponent: loadLaunchPage,
  },
  {
    path: 'learningpath/withcoursedetails/:learningPathId',
    model: 'b2b',
    loadComponent: loadTimeline,
  },
  { path: 'learningpath/details/:learningPathId', model: 'b2c', loadComponent: loadTimeline },
];
