/*
 * Renders the rows its parent hands over, names as they are and kinds as translation keys; rows
 * are tracked by position, so repeated entries don't clash and an empty array gives an empty list.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RemainingFeedbackRow } from '#protocol/surveys/paths';

/** Name and kind of what still waits for the learner's opinion. */
@Component({
  selector: 'app-open-feedback',
  template: `
    <ul class="rows plain">
      @for (row of rows(); track $index) {
        <li>
          <strong>{{ row.moduleName }}</strong>
          {{ row.moduleType | translate }}
        </li>
      }
    </ul>
  `,
  imports: [TranslatePipe],
})
export class OpenFeedback {
  readonly rows = input.required<readonly RemainingFeedbackRow[]>();
}
