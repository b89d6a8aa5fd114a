/*
 * Greets the learner with a heading, a text and a link to the list of surveys. Unlike the sample
 * pages further down the path, it doesn't use openSurveyPage: it calls openPage itself and begins
 * the trail in its constructor, with `/survey` as the address.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { PageLink } from '#ui/page-link';

/** The first page of the surveys. */
@Component({
  selector: 'app-surveytopic',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'Survey' | translate }}</h1>
        <p>{{ 'SURVEYS_TEXT' | translate }}</p>
      </div>
    </div>
    <a class="ant-btn ant-btn-primary" [appLink]="list">{{ 'SHOW_SURVEYS' | translate }}</a>
  `,
  imports: [PageLink, TranslatePipe],
})
export class SurveyTopicComponent extends BaseComponent {
  protected readonly page = openPage('survey');
  protected readonly list = this._base._navigation.addressOf(['survey', 'surveylist']);

  constructor() {
    super();
    const say = injectSay();
    // Has to come after super(), because `this` can't be used before it.
    const trail = this._base._breadCrumbService;
    trail.add(say('survey'), '/survey', say('Survey'), 'survey', 'breadCrumb_survey', true, true);
  }
}
