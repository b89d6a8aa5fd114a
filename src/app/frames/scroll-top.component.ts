import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/** What a route may say of its page's button. */
interface ScrollTop {
  readonly id?: string;
  readonly from?: number;
}

/** The way back to the top, once the page has moved 500 pixels; the portal's home page has it at once. */
@Component({
  selector: 'app-scroll-top, app-scroll-top-b2c',
  template: `
    @if (isShown()) {
      <button
        type="button"
        class="icon-button m-scroll-top m-scroll-top--skin-top"
        [attr.aria-label]="'SCROLL_TOP' | translate"
        [attr.id]="id()"
        (click)="scroll()"
      >
        <nz-icon aria-hidden="true" nzType="arrow-up" />
      </button>
    }
  `,
  imports: [NzIconModule, TranslatePipe],
  host: { '(window:scroll)': 'follow()' },
})
export class ScrollTopComponent {
  private readonly router = inject(Router);

  protected readonly isShown = signal(false);
  protected readonly id = signal<string | null>(null);

  protected follow(): void {
    const isPortalHome = document.body.classList.contains('home_footer');
    const { from = isPortalHome ? 0 : 500, id = null } = this.ownOfPage();
    this.id.set(id);
    this.isShown.set(scrollY > from);
  }

  private ownOfPage(): ScrollTop {
    let page = this.router.routerState.snapshot.root;
    while (page.firstChild) page = page.firstChild;
    return (page.data['scrollTop'] ?? {}) as ScrollTop;
  }

  protected scroll(): void {
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    scrollTo({ top: 0, behavior: isCalm ? 'auto' : 'smooth' });
  }
}
