/*
 * Shows the import page with an empty list of steps, so this component passes it nothing that
 * would send a sheet. It offers the same mapping template as SearchTrainingComponent, and a link
 * to the upload page. The address of that link is worked out once, when the component is created.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';
import { ImportPage } from '#ui/sheet-import/import-page';
import { injectMappingTemplate } from './mapping-template';

/** The page that checks a spreadsheet for that import, without sending it. */
@Component({
  selector: 'app-survey-questionbank',
  template: `
    <app-import-page
      heading="POSITION_SHEET_CHECK"
      about="POSITION_SHEET_CHECK_ABOUT"
      [page]="page"
      [steps]="[]"
      [template]="template"
    >
      <p>
        <a [appLink]="uploadPage">{{ 'POSITION_SHEET_PAGE' | translate }}</a>
      </p>
    </app-import-page>
  `,
  imports: [ImportPage, PageLink, TranslatePipe],
})
export class SurveyQuestionBankComponent extends BaseComponent {
  protected readonly page = openPage('surveyquestionbank');
  protected readonly template = injectMappingTemplate();
  protected readonly uploadPage = this._base._navigation.addressOf(['lna', 'uploadmapping']);
}
