import type { Route, Routes } from '@angular/router';
import type { Frame, PageRoute } from '#core/routes';
import { withPageStyles } from './page-styles';

type Load = NonNullable<Route['loadComponent']>;

/** Header and menu stay while pages change: each frame is one route around all its pages. */
const frames: Readonly<Record<'learner' | 'b2c', readonly [layout: Load, body: Load]>> = {
  learner: [
    () => import('./default-layout.component').then((file) => file.DefaultLayoutComponent),
    () => import('./layout-body.component').then((file) => file.LayoutBodyComponent),
  ],
  b2c: [
    () => import('./b2c-layout.component').then((file) => file.B2cLayoutComponent),
    () => import('./b2c-layout-body.component').then((file) => file.B2cLayoutBodyComponent),
  ],
};

function around(children: Routes, frame: keyof typeof frames): Route {
  const [layout, body] = frames[frame];
  const inner = { path: '', loadComponent: body, children };
  return { path: '', loadComponent: layout, children: [inner] };
}

/** The pages, each in its frame. Those of the usual frame come last, with what fits any address. */
export function inFrames(pages: readonly PageRoute[], usual: Frame): Routes {
  const inFrame = (frame: Frame) => pages.filter((page) => (page.frame ?? usual) === frame);
  const others = (['b2c', 'learner'] as const).toSorted((one) => (one === usual ? 1 : -1));
  return [
    ...inFrame('none').map((page) => (page.isPlain ? page : withPageStyles(page))),
    ...others
      .filter((one) => inFrame(one).length > 0)
      .map((one) => withPageStyles(around(inFrame(one), one))),
  ];
}
