import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';
import { excelFiles } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { injectMappingTemplate } from './mapping-template';

/** Says whether a file would do for the page that gives trainings to positions. */
@Component({
  selector: 'app-survey-questionbank',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'POSITION_SHEET_CHECK' | translate }}</h1>
        <p>{{ 'POSITION_SHEET_CHECK_ABOUT' | translate }}</p>
      </div>
    </div>
    <app-sheet-import [page]="page" [rule]="rule" [steps]="[]" [template]="template">
      <p>
        <a [appLink]="uploadPage">{{ 'POSITION_SHEET_PAGE' | translate }}</a>
      </p>
    </app-sheet-import>
  `,
  imports: [PageLink, SheetImport, TranslatePipe],
})
export class SurveyQuestionBankComponent extends BaseComponent {
  protected readonly page = openPage('surveyquestionbank');
  protected readonly rule = excelFiles;
  protected readonly template = injectMappingTemplate();
  protected readonly uploadPage = this._base._navigation.addressOf(['lna', 'uploadmapping']);
}
