/*
 * Shows one fixed row that links to the details page. Nothing is fetched: the row's name and text
 * are translation keys in the template. Creating the component adds the page to the trail.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { PageLink } from '#ui/page-link';
import { openSurveyPage } from './survey-page';

/** The list of surveys, which has a single example. */
@Component({
  selector: 'app-surveylist',
  template: `
    <div class="page-head">
      <h1>{{ 'SURVEY_LIST' | translate }}</h1>
    </div>
    <ul class="rows">
      <li>
        <a [appLink]="details">
          <span>
            <strong>{{ 'SAMPLE_SURVEY' | translate }}</strong>
            {{ 'SAMPLE_SURVEY_TEXT' | translate }}
          </span>
        </a>
      </li>
    </ul>
  `,
  imports: [PageLink, TranslatePipe],
})
export class SurveyListComponent extends BaseComponent {
  protected readonly page = openSurveyPage('surveylist');
  /**
   * These words spell the route of the details page, so a change of that path has to be made here
   * too.
   */
  protected readonly details = this._base._navigation.addressOf([
    'survey',
    'surveylist',
    'surveydetails',
  ]);
}
