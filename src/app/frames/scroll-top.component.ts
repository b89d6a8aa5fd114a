import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/** The way back to the top, once the page has moved 500 pixels; the portal's home page has it at once. */
@Component({
  selector: 'app-scroll-top, app-scroll-top-b2c',
  template: `
    @if (isShown()) {
      <button
        type="button"
        class="icon-button m-scroll-top m-scroll-top--skin-top"
        [attr.aria-label]="'SCROLL_TOP' | translate"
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
  protected readonly isShown = signal(false);

  protected follow(): void {
    const isPortalHome = document.body.classList.contains('home_footer');
    this.isShown.set(scrollY > (isPortalHome ? 0 : 500));
  }

  protected scroll(): void {
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    scrollTo({ top: 0, behavior: isCalm ? 'auto' : 'smooth' });
  }
}
