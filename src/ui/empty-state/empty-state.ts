import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Shown in place of an empty list: why it is empty, and what to do next. */
@Component({
  selector: 'app-empty-state',
  template: `
    <div class="instead">
      <strong>{{ title() | translate }}</strong>
      <p>{{ text() | translate }}</p>
      @if (button(); as button) {
        <button class="ant-btn" type="button" (click)="act.emit()">{{ button | translate }}</button>
      }
    </div>
  `,
  imports: [TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class EmptyState {
  readonly title = input.required<string>();
  readonly text = input('');
  readonly button = input('');
  readonly act = output();
}
