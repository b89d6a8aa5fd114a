/*
 * Compares the scroll position with the height of the page after each render, scroll and resize,
 * and shows the button while there is more below. A click moves down by the height of the window,
 * and the scroll events that follow measure again.
 */
import { afterEveryRender, Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/** A button that scrolls down by a screen. It disappears at the end of the page. */
@Component({
  selector: 'app-scroll-down',
  template: `
    @if (hasMore()) {
      <button
        type="button"
        class="icon-button scroll_downbtn"
        [attr.aria-label]="'SCROLL_DOWN' | translate"
        (click)="scrollDown()"
      >
        <nz-icon aria-hidden="true" nzType="arrow-down" />
      </button>
    }
  `,
  styles: `
    @layer page {
      .scroll_downbtn {
        position: fixed;
        inset-block-end: var(--s2);
        inset-inline-end: var(--s2);
        border-radius: 50%;
        background: var(--sheet);
        box-shadow: var(--shadow);
      }
    }
  `,
  imports: [NzIconModule, TranslatePipe],
  host: { '(window:scroll)': 'measure()', '(window:resize)': 'measure()' },
})
export class ScrollDown {
  protected readonly hasMore = signal(false);

  constructor() {
    afterEveryRender({ read: () => this.measure() }); // the page grows when lists arrive
  }

  protected measure(): void {
    const { scrollHeight } = document.documentElement;
    // Rounded up, as positions may be fractions: at 1199.5 of a page of 2000 in a window of 800,
    // 1200 < 1200 is false and the button goes. Setting an equal value doesn't cause another
    // render.
    this.hasMore.set(Math.ceil(scrollY) < scrollHeight - innerHeight);
  }

  protected scrollDown(): void {
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    scrollTo({ top: scrollY + innerHeight, behavior: isCalm ? 'auto' : 'smooth' });
  }
}
