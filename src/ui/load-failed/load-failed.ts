import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Shown in place of what could not be loaded: what happened, and another try. */
@Component({
  selector: 'app-load-failed',
  template: `
    <div class="instead" role="alert">
      <strong>{{ title() | translate }}</strong>
      <p>{{ text() | translate }}</p>
      <button class="ant-btn" type="button" [class.ant-btn-primary]="text()" (click)="retry.emit()">
        {{ button() | translate }}
      </button>
    </div>
  `,
  imports: [TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class LoadFailed {
  readonly title = input('LOAD_FAILED');
  /** Left out in a box, which is only a part of its page. */
  readonly text = input('LOAD_FAILED_TEXT');
  readonly button = input('Try again');
  readonly retry = output();
}
