import type { Route, Routes } from '@angular/router';
import type { Frame, PageRoute } from '#core/routes';
import { withPageStyles } from './page-styles';

/** Header and menu stay while pages change: each frame is one route around all its pages. */
const frames = {
  learner: (children: Routes): Route => ({
    path: '',
    loadComponent: () =>
      import('./default-layout.component').then((file) => file.DefaultLayoutComponent),
    children: [
      {
        path: '',
        loadComponent: () =>
          import('./layout-body.component').then((file) => file.LayoutBodyComponent),
        children,
      },
    ],
  }),
  b2c: (children: Routes): Route => ({
    path: '',
    loadComponent: () => import('./b2c-layout.component').then((file) => file.B2cLayoutComponent),
    children: [
      {
        path: '',
        loadComponent: () =>
          import('./b2c-layout-body.component').then((file) => file.B2cLayoutBodyComponent),
        children,
      },
    ],
  }),
};

/** The pages, each in its frame. Those of the usual frame come last, with what fits any address. */
export function inFrames(pages: readonly PageRoute[], usual: Frame): Routes {
  const inFrame = (frame: Frame) => pages.filter((page) => (page.frame ?? usual) === frame);
  const others = (['b2c', 'learner'] as const).toSorted((one) => (one === usual ? 1 : -1));
  return [
    ...inFrame('none').map((page) => (page.isPlain ? page : withPageStyles(page))),
    ...others
      .filter((one) => inFrame(one).length > 0)
      .map((one) => withPageStyles(frames[one](inFrame(one)))),
  ];
}
