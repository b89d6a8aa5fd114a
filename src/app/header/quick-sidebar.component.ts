import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';

/** What the header opens at the side of the page: notifications, or the account's entries. */
@Component({
  selector: 'app-quick-sidebar',
  template: `
    <ng-content />
    <p class="late" role="alert">{{ told() | translate }}</p>
  `,
  host: { class: 'pop-over', role: 'region' },
  imports: [TranslatePipe],
})
export class QuickSidebarComponent {
  /** On phones it lies over the message at the top of the page. */
  protected readonly told = inject(AlertService).failedSince();
}
