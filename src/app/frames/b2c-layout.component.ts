/*
 * Puts the skip link and the B2C header above the routed page, on top of the grid it inherits and
 * the PageFrame directive on its host.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { HeaderNavComponent } from '../header/header-nav.component';
import { b2cFrame } from './frame-profile';
import { FrameState } from './frame-state';
import { PageFrame } from './page-frame';
import { B2cPageGridComponent } from './page-grid.component';
import { SkipLink } from './skip-link';

/** The frame of the B2C portal, also for visitors who aren't signed in. */
@Component({
  selector: 'app-b2c-layout',
  template: `
    <app-skip-link />
    <app-header-nav-b2c />
    <router-outlet />
  `,
  imports: [HeaderNavComponent, RouterOutlet, SkipLink],
  hostDirectives: [PageFrame],
})
export class B2cLayoutComponent extends B2cPageGridComponent {
  constructor() {
    super();
    // Called in the constructor, thus before the header and the routed page of this template are
    // created.
    inject(FrameState).begin(b2cFrame);
  }
}
