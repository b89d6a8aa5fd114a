/*
 * Uploads a sheet of earlier results for the chosen kind of history and tells whether it was
 * accepted. The sheet import calls the one step with a file; the step sends it with the domain and
 * the kind that is ticked at that moment, then judges the reply. Since choosing a file starts the
 * upload, the kind must be chosen before it. The same list of kinds gives the radio buttons and
 * the links to the templates.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { tenantFile } from '#core/file-address';
import type { FileRule } from '#core/file-rule';
import { openPage } from '#core/open-page';
import { isRefused, saysNo } from '#protocol/says-no';
import { type HistoryType, historyTemplates } from '#protocol/users/user-import';
import type { ImportStep, StepResult } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { classroomWords } from '../opening-words';
import { HistoricalDataImportService } from './historical-data-import.service';

/** The rule for files, which allows all, since the server checks them. */
const anyFile: FileRule = { moduleName: '', otherType: '' };

/** The page that imports earlier results of users. A file is sent as soon as it is chosen. */
@Component({
  selector: 'app-historicaldataimportcomponent',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'HISTORY_IMPORT' | translate }}</h1>
        <p>{{ 'HISTORY_IMPORT_TEXT' | translate }}</p>
      </div>
    </div>
    <app-sheet-import atOnce [page]="page" [rule]="rule" [steps]="steps">
      <fieldset class="choices">
        <legend>{{ 'HISTORY_TYPE' | translate }}</legend>
        @for (type of historicalDataType; track type.id) {
          <label>
            <input
              type="radio"
              name="historyType"
              [checked]="_moduleType() === type.id"
              (change)="_moduleType.set(type.id)"
            />
            {{ type.text | translate }}
          </label>
        }
      </fieldset>
      @for (type of historicalDataType; track type.id) {
        <p>
          <a [href]="type.address">{{ type.template | translate }}</a>
        </p>
      }
      <p>{{ 'HISTORY_AT_ONCE' | translate }}</p>
    </app-sheet-import>
  `,
  styles: `
    @layer page {
      legend {
        margin-bottom: 4px;
        font: var(--type-strong);
      }
      [type='radio'] {
        accent-color: var(--accent);
      }
    }
  `,
  imports: [SheetImport, TranslatePipe],
})
export class HistoricalDataImportComponent extends BaseComponent {
  private readonly importService = inject(HistoricalDataImportService);

  protected readonly page = openPage('HistoricalDataImportService', {
    component: 'HistoricalDataImportService.component',
  });
  protected readonly historicalDataType = [
    { id: 'Elearn', text: 'HISTORY_COURSES', template: 'COURSE_TEMPLATE' },
    { id: 'Assessment', text: 'HISTORY_ASSESSMENTS', template: 'ASSESSMENT_TEMPLATE' },
  ].map((type) => {
    // TypeScript infers a plain string for the ids above, so the cast is needed to look up the
    // template. Each id there must be a key of historyTemplates.
    const id = type.id as HistoryType;
    return { ...type, id, address: tenantFile(this.page.visitor.domainUrl, historyTemplates[id]) };
  });
  /**
   * One kind is ticked from the start, so an upload always has a type to send.
   */
  protected readonly _moduleType = signal<HistoryType>('Elearn');
  protected readonly rule = anyFile;
  protected readonly steps: readonly ImportStep[] = [
    {
      name: 'uploadUserCourseHistoricalData()',
      button: 'HISTORY_IMPORT',
      // An arrow function keeps this bound to the component when the sheet import calls the step.
      run: (file) => this.uploadUserCourseHistoricalData(file),
    },
  ];

  constructor() {
    super();
    this.page.log(classroomWords);
  }

  /**
   * Resolves with a verdict when the server has answered, even if it refuses the file. A failed
   * request or an empty answer rejects instead.
   */
  private async uploadUserCourseHistoricalData(file: File): Promise<StepResult> {
    const { _alertService } = this._base;
    // The messages about a file stay on the next page, but not for the next file.
    _alertService.clear();
    // The file goes in a form part with its own name, while the domain and the kind travel in the
    // address.
    const form = new FormData();
    form.append('uploadFile', file, file.name);
    const reply = await firstValueFrom(
      this.importService.uploadUserCourseHistoricalData(
        this.page.visitor.domainID,
        this._moduleType(),
        form,
      ),
    );
    // Without a reply there is nothing to judge, so this must not count as passed or as a refused
    // file.
    if (!reply) throw new Error('No answer');
    const said = reply.Value ?? '';
    const isPath = /[/\\]/.test(said); // the path of the stored file, in which any word may occur
    // A refusal by the reply itself comes first. After that a text like "files/no results.xlsx"
    // passes because it has a slash, while a text without one is searched for words of refusal.
    const isPassed = !isRefused(reply) && (isPath || !saysNo(said));
    if (isPassed) _alertService.success('HistoricalDataImport', true);
    else _alertService.error('INPUTFILEISNOTPROPER', true);
    // The reply holds one verdict for the whole file, so there are no lines to list.
    return { isPassed, lines: [] };
  }
}
