/*
 * Shows an import page whose single step uploads a sheet of trainings, and a button that exports
 * the positions. The step gives the file to eachSheet, which hands what it reads to postXlsxData.
 * There positionTrainingsIn checks the values, the service gets the records, and mappingNews words
 * the reply. The positions load independently of the upload, so if they fail, a notice replaces
 * the export button while the import stays usable.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load, type LogPlace } from '#core/load';
import { openPage } from '#core/open-page';
import { reasonOf } from '#core/reason-of';
import { LnaService } from '#data/competencies/lna.service';
import type { PositionRow } from '#protocol/competencies/needs-analysis';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { LoadFailed } from '#ui/load-failed/load-failed';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { ImportPage } from '#ui/sheet-import/import-page';
import type { ImportStep } from '#ui/sheet-import/import-step';
import { injectListExport } from '#ui/sheets/list-export';
import type { ReadSheet } from '#ui/sheets/read-sheets';
import { injectEachSheet, rowsSaid, sheetFault } from '../each-sheet';
import { mappingNews, positionTrainingsIn } from './position-sheet';
import { injectMappingTemplate } from './mapping-template';

const sending: LogPlace = ['uploadexcel', 'uploadexcel', 'post'];

/** The page that assigns trainings to positions by a spreadsheet. */
@Component({
  selector: 'app-searchtraining',
  template: `
    <app-import-page
      heading="POSITION_SHEET"
      about="POSITION_SHEET_ABOUT"
      [page]="page"
      [steps]="steps"
      [template]="template"
    >
      @if (positionData.error(); as error) {
        <app-load-failed title="POSITIONS_FAILED" [text]="reasonOf(error)" [of]="positionData" />
      } @else {
        <p>
          <button
            type="button"
            class="link"
            [disabled]="!positionData.isReady()"
            (click)="savePositions()"
          >
            {{ 'POSITIONS_SAVE' | translate }}
          </button>
        </p>
      }
    </app-import-page>
  `,
  imports: [ImportPage, LoadFailed, TranslatePipe],
})
export class SearchTrainingComponent extends BaseComponent {
  private readonly exportList = injectListExport();
  private readonly service = inject(LnaService);

  /**
   * Must stay above eachSheet, because fields are initialised in the order in which they are
   * written and that one reads the page at once.
   */
  protected readonly page = openPage('uploadexcel');
  private readonly eachSheet = injectEachSheet(this.page, sending, { reasons: true });
  protected readonly reasonOf = reasonOf;
  protected readonly template = injectMappingTemplate();
  protected readonly positionData = load(
    ['uploadexcel', 'uploadexcel', 'get'],
    () => this.service.getPositionData(this.page.visitor.domainID),
    [],
  );
  protected readonly steps: readonly ImportStep[] = [
    {
      name: sending,
      button: 'POSITION_SHEET_UPLOAD',
      staysWhen: 'always',
      run: (file) => this.eachSheet(file, (sheet) => this.postXlsxData(sheet)),
    },
  ];

  /** Exports the positions. The column with their codes has the name that the import wants. */
  protected savePositions(): Promise<void> {
    // Position_Code must equal the name that positionTrainingsIn looks up, or rows copied from the
    // export would be refused for lacking the column.
    const columns: readonly GridColumn<PositionRow>[] = [
      { field: 'positionCode', name: 'Position_Code' },
      { field: 'positionName', title: 'POSITION' },
    ];
    return this.exportList('POSITIONS', this.positionData.value(), columns, 'positionName');
  }

  private async postXlsxData({ values }: ReadSheet): Promise<readonly MessageLine[]> {
    const { domainID } = this.page.visitor;
    const { fault, places, training } = positionTrainingsIn(values, domainID);
    // One incomplete row stops the request for its whole sheet, so the complete rows beside it
    // aren't assigned either.
    if (fault) return [sheetFault(fault)];
    const request = this.service.postXlsxData({ training });
    // A failed request rejects here and isn't caught, so the error passes on to eachSheet, which
    // called this method. The places belong to the records just sent; filtering or sorting either
    // list in between would put messages on the wrong rows.
    return mappingNews(rowsSaid(await firstValueFrom(request)), places);
  }
}
