/*
 * Shows the question and a link to the survey page. The component serves both as a routed page and
 * as a section of the employee engagement page; `isOwnPage` tells these apart and decides on the
 * heading as well as the trail.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import { PageLink } from '#ui/page-link';
import { enterMoodMeter } from './mood-trail';

/** The mood meter, which asks how the learner feels. It is a page, or a part of one. */
@Component({
  selector: 'app-moodometer-index',
  template: `
    @if (isOwnPage) {
      <div class="page-head">
        <h1>{{ 'Moodo Meter' | translate }}</h1>
      </div>
    }
    <p>{{ 'MOOD_QUESTION' | translate }}</p>
    <a class="ant-btn ant-btn-primary" [appLink]="survey">{{ 'TELL_YOUR_MOOD' | translate }}</a>
  `,
  styles: `
    p {
      margin-bottom: var(--s2);
    }
  `,
  imports: [PageLink, TranslatePipe],
})
export class MoodMeterComponent extends BaseComponent {
  protected readonly page = openPage('moodometer');
  /**
   * Read once, at construction. Inside `/b2b/employeeengagement` it is false, as that address
   * lacks the word.
   */
  protected readonly isOwnPage = pageAddress().includes('moodometer');
  protected readonly survey = this._base._navigation.addressOf(['moodometer', 'survey']);

  constructor() {
    super();
    // Has to stay in the constructor, since enterMoodMeter calls inject.
    if (this.isOwnPage) enterMoodMeter();
  }
}
