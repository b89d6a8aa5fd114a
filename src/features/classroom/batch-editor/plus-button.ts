import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { BatchPage, type QuickAddName } from './batch-page';

/** The button beside a drop-down that adds what this lacks. */
@Component({
  selector: 'app-plus-button',
  template: `
    @if (batch.page.can('edit')) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="label() | translate"
        (click)="batch.adding.set(adds())"
      >
        <nz-icon aria-hidden="true" nzType="plus" />
      </button>
    }
  `,
  imports: [NzIconModule, TranslatePipe],
})
export class PlusButton {
  protected readonly batch = inject(BatchPage);

  readonly adds = input.required<QuickAddName>();
  readonly label = input.required<string>();
}
