/*
 * Shows a button once the window has moved far enough down, and scrolls back to the top when it is
 * pressed. Each scroll reads the threshold and id from the current route's data and sets the
 * signals that the template draws from. Scrolling and a moving focus both lead to giveWay, which
 * marks the button while it lies over the focused element.
 */
import { Component, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/** What a page's route may change about its button. */
interface ScrollTop {
  /**
   * Without one the button has no id attribute, as null removes it.
   */
  readonly id?: string;
  /**
   * In pixels, and exclusive: with 500 the button is absent at 500 and there at 501.
   */
  readonly from?: number;
}

/** The way back to the top, once the page has moved 500 pixels; the portal's home page has it at once. */
@Component({
  selector: 'app-scroll-top, app-scroll-top-b2c',
  template: `
    @if (isShown()) {
      <button
        #button
        type="button"
        class="icon-button m-scroll-top m-scroll-top--skin-top"
        [class.covering]="isCovering()"
        [attr.aria-label]="'SCROLL_TOP' | translate"
        [attr.id]="id()"
        (click)="scroll()"
      >
        <nz-icon aria-hidden="true" nzType="arrow-up" />
      </button>
    }
  `,
  imports: [NzIconModule, TranslatePipe],
  host: { '(window:scroll)': 'follow()', '(document:focusin)': 'giveWay()' },
})
export class ScrollTopComponent {
  private readonly router = inject(Router);
  private readonly button = viewChild<ElementRef<HTMLElement>>('button');

  protected readonly isShown = signal(false);
  protected readonly id = signal<string | null>(null);
  /** Whether the button covers the element that has the focus. */
  protected readonly isCovering = signal(false);

  protected follow(): void {
    const isPortalHome = document.body.classList.contains('home_footer');
    // The defaults step in only for undefined, so a route that says 0 keeps its 0, on any page.
    const { from = isPortalHome ? 0 : 500, id = null } = this.ownOfPage();
    this.id.set(id);
    this.isShown.set(scrollY > from);
    // Scrolling moves the page beneath the fixed place of the button without any focus event, so
    // the check is needed here too. While no button is drawn, it changes nothing.
    this.giveWay();
  }

  protected giveWay(): void {
    const own = this.button()?.nativeElement;
    const focused = document.activeElement;
    if (!own || !focused) return;
    const { left, right, top, bottom } = own.getBoundingClientRect();
    const { x, y, width, height } = focused.getBoundingClientRect();
    // The middle of the focused element decides, not its edges. A field at x 300, y 700, 100 wide
    // and 20 high has it at 350, 710; a button from 340 to 380 across and 690 to 730 down covers
    // that.
    const [across, down] = [x + width / 2, y + height / 2];
    const isBeneath = across > left && across < right && down > top && down < bottom;
    // The button's own middle always lies within it, so without the second test it would count as
    // covering itself.
    this.isCovering.set(isBeneath && focused !== own);
  }

  private ownOfPage(): ScrollTop {
    // Routes are nested, and the page is the innermost one. If its data has no scrollTop, an empty
    // object lets the defaults apply.
    let page = this.router.routerState.snapshot.root;
    while (page.firstChild) page = page.firstChild;
    return (page.data['scrollTop'] ?? {}) as ScrollTop;
  }

  protected scroll(): void {
    // Users who want less motion get a jump instead of a glide.
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    scrollTo({ top: 0, behavior: isCalm ? 'auto' : 'smooth' });
  }
}
