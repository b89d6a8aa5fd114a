import type { Routes } from '@angular/router';
import { askBeforeLeaving } from '#core/leaving';
import { entryRoutes } from '#features/sign-in/sign-in.routes';
import { inFrames } from './frames/in-frames';

/** The ways in come with the app, the table of all other pages when it is needed. */
export const loadPages = () => import('./pages').then((file) => file.pages);

export const routes: Routes = [
  ...askBeforeLeaving(inFrames(entryRoutes, 'none')),
  { path: '', loadChildren: loadPages },
];
