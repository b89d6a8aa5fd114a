/*
 * Places the skip link and header above an outlet for the frame's body, and switches the shared
 * FrameState to the learner profile as soon as it is created.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { HeaderNavComponent } from '../header/header-nav.component';
import { learnerFrame } from './frame-profile';
import { FrameState } from './frame-state';
import { PageFrame } from './page-frame';
import { PageGridComponent } from './page-grid.component';
import { SkipLink } from './skip-link';

/** The frame of learners and administrators. */
@Component({
  selector: 'app-default-layout',
  template: `
    <app-skip-link />
    <app-header-nav />
    <router-outlet />
  `,
  imports: [HeaderNavComponent, RouterOutlet, SkipLink],
  hostDirectives: [PageFrame],
})
export class DefaultLayoutComponent extends PageGridComponent {
  constructor() {
    super();
    // The menu starts unfolded here, until a tenant's setting of 'Closed' folds it.
    inject(FrameState).begin(learnerFrame);
  }
}
