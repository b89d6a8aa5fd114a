/*
 * Keeps the text of one text area in a signal: input events write it, and the value binding reads
 * it back. The signal belongs to the component instance, so a new instance starts with an empty
 * field. The constructor begins the same breadcrumb trail as the mood meter's own page.
 */
import { Component, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { FormRow } from '#ui/form-row/form-row';
import { enterMoodMeter } from './mood-trail';

/** A field for the learner's thoughts. They aren't sent anywhere, so there is no button. */
@Component({
  selector: 'app-recommendation-index',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'Moodo Meter' | translate }}</h1>
        <p>{{ 'MOOD_STAYS_HERE' | translate }}</p>
      </div>
    </div>
    <div class="ant-form-vertical">
      <app-form-row label="MOOD_COMMENT" for="comment">
        <textarea
          class="ant-input"
          id="comment"
          rows="5"
          #words
          [value]="comment()"
          (input)="comment.set(words.value)"
        ></textarea>
      </app-form-row>
    </div>
  `,
  styles: `
    app-form-row {
      display: block;
      max-width: 640px;
    }
  `,
  imports: [FormRow, TranslatePipe],
})
export class MoodSurveyComponent extends BaseComponent {
  protected readonly page = openPage('moodometer');
  protected readonly comment = signal('');

  constructor() {
    super();
    // Runs without a condition, unlike in MoodMeterComponent, which can also be a part of another
    // page. It needs the injection context that a constructor has.
    enterMoodMeter();
  }
}
