import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageVisit } from '#core/open-page';
import { excelFiles, type ImportStep } from './import-step';
import { SheetImport } from './sheet-import';

/** A whole page for spreadsheets, which it tells by their endings. Between the tags stands what one has to know. */
@Component({
  selector: 'app-import-page',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ heading() | translate }}</h1>
        <p>{{ about() | translate }}</p>
      </div>
    </div>
    <app-sheet-import
      [noFile]="noFile()"
      [page]="page()"
      [rule]="rule"
      [steps]="steps()"
      [template]="template()"
    >
      <ng-content />
    </app-sheet-import>
  `,
  imports: [SheetImport, TranslatePipe],
})
export class ImportPage {
  readonly heading = input.required<string>();
  readonly about = input.required<string>();
  readonly page = input.required<PageVisit>();
  readonly steps = input.required<readonly ImportStep[]>();
  /** The template's path below the tenant's address. */
  readonly template = input.required<string>();
  /** What one reads who goes on without a file, where there is a button before it. */
  readonly noFile = input('');
  protected readonly rule = excelFiles;
}
