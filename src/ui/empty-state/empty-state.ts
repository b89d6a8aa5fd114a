import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';

/** Shown in place of an empty list: why it is empty, and what to do next. */
@Component({
  selector: 'app-empty-state',
  template: `
    <div class="instead">
      <strong>{{ title() | translate }}</strong>
      <p>{{ text() | translate }}</p>
      @if (button(); as button) {
        <button nz-button type="button" (click)="act.emit()">{{ button | translate }}</button>
      }
    </div>
  `,
  imports: [NzButtonModule, TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class EmptyState {
  readonly title = input.required<string>();
  readonly text = input('');
  readonly button = input('');
  readonly act = output();
}
