import { Directive, inject } from '@angular/core';
import { NzIconService } from 'ng-zorro-antd/icon';
import { frameIcons } from '../menu/menu-icons';
import { FrameState } from './frame-state';
import { PageTurns } from './page-turns';

/** Starts what all frames do. */
@Directive({
  host: {
    '[class.admin_menu_base]': 'frame.isAdmin()',
    '(document:keydown.escape)': 'closeByKey()',
    '(document:focusin)': 'closeBeside($event)',
    '(document:pointerdown)': 'closeBeside($event)',
    '(window:resize)': 'frame.fitWidth()',
    '[class.m-aside-left--minimize]': 'frame.isMinimized()',
  },
})
export class PageFrame {
  protected readonly frame = inject(FrameState);

  constructor() {
    inject(PageTurns); // begins to follow the pages
    inject(NzIconService).addIcon(...frameIcons);
  }

  /** Closes what the header has opened, and gives the focus back to the button that opened it. */
  protected closeByKey(): void {
    const opener = document.querySelector<HTMLElement>('.tools [aria-expanded=true]');
    this.frame.closeAll();
    opener?.focus();
  }

  /** What the header has opened ends with a press, or the focus, anywhere else. */
  protected closeBeside(event: Event): void {
    const isIn = (places: string) =>
      event.composedPath().some((one) => one instanceof Element && one.matches(places));
    if (isIn('dialog')) return; // it lies over all that, and goes first
    if (!isIn('.tools, .search.open')) this.frame.popOver.set(null);
    if (!isIn('#m_aside_left, .menu-button')) this.frame.isMenuOpen.set(false);
  }
}
