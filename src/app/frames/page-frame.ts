import { Directive, inject } from '@angular/core';
import { NzIconService } from 'ng-zorro-antd/icon';
import { frameIcons } from '../menu/menu-icons';
import { FrameState } from './frame-state';
import { PageTurns } from './page-turns';

/** Gives a frame component its classes, and starts what all frames do. */
@Directive({
  host: {
    class: 'm-grid m-grid--hor m-grid--root m-page',
    '[class.admin_menu_base]': 'frame.isAdmin()',
    '(document:keydown.escape)': 'frame.closeAll()',
    '(document:pointerdown)': 'closeBeside($event)',
    '[class.m-aside-left--minimize]': 'frame.isMinimized()',
  },
})
export class PageFrame {
  protected readonly frame = inject(FrameState);

  constructor() {
    inject(PageTurns); // begins to follow the pages
    inject(NzIconService).addIcon(...frameIcons);
  }

  /** What the header has opened ends with a press anywhere else. */
  protected closeBeside(event: Event): void {
    const isInside = event
      .composedPath()
      .some((one) => one instanceof Element && one.matches('.tools, .search.open'));
    if (!isInside) this.frame.popOver.set(null);
  }
}
