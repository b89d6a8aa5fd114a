/*
 * Offers two links, one to the questions and one to the report. Both addresses are worked out at
 * construction by `below`, which puts one more word after the path of this page. Creating the
 * component also adds the page to the breadcrumb trail, through openSurveyPage.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { PageLink } from '#ui/page-link';
import { openSurveyPage } from './survey-page';

/** The page of a survey, with links to its questions and its report. */
@Component({
  selector: 'app-surveydetails',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'SAMPLE_SURVEY' | translate }}</h1>
        <p>{{ 'SAMPLE_SURVEY_TEXT' | translate }}</p>
      </div>
    </div>
    <p class="ways">
      <a class="ant-btn ant-btn-primary" [appLink]="questions">
        {{ 'SHOW_SURVEY_QUESTIONS' | translate }}
      </a>
      <a class="ant-btn" [appLink]="report">{{ 'SHOW_SURVEY_REPORT' | translate }}</a>
    </p>
  `,
  styles: `
    .ways {
      display: flex;
      flex-wrap: wrap;
      gap: var(--s1);
    }
  `,
  imports: [PageLink, TranslatePipe],
})
export class SurveyDetailsComponent extends BaseComponent {
  /**
   * Without a second argument the name doubles as the key of the trail's label.
   */
  protected readonly page = openSurveyPage('surveydetails');
  protected readonly questions = this.below('surveyquestions');
  protected readonly report = this.below('surveyreport');

  /**
   * The words must spell a path in surveys.routes.ts, such as
   * `survey/surveylist/surveydetails/surveyreport`.
   */
  private below(word: string): string {
    return this._base._navigation.addressOf(['survey', 'surveylist', 'surveydetails', word]);
  }
}
