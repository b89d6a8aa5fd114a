import type { PageRoute } from '#core/routes';

const loadLaunchPage = () =>
  import('./path-launch/master-details.component').then((file) => file.MasterDetailsComponent);

/** Learning paths. */
export const learnerRoutes: readonly PageRoute[] = [
  { path: 'learningpath/masterdetails/:learningPathId', loadComponent: loadLaunchPage },
  {
    path: 'learningpath/withcoursedetails/:learningPathId',
    model: 'b2c',
    data: { listsCourses: true },
    loadComponent: loadLaunchPage,
  },
];
