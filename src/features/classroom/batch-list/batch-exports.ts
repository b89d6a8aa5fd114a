import { Component, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { enAppSession } from '#protocol/session-keys';
import { sortRows } from '#ui/admin-grid/grid-rows';
import { isLeft } from '#ui/form-row/is-left';
import { listSheet } from '#ui/sheets/list-sheet';
import { saveFile, type Sheet, writeWorkbook } from '#ui/sheets/sheets';
import type { BatchGrid } from '../batch-search/batch-grid';
import { sessionSheet } from './session-sheet';

/** Sheets measure by letters, of which one is about so many pixels wide. */
const letter = 7;

/** The workbooks that a list of batches can become. */
@Component({
  selector: 'app-batch-exports',
  template: `
    <details [open]="isOpen()" (toggle)="isOpen.set(menu.open)" (focusout)="leave($event)" #menu>
      <summary class="ant-btn">
        {{ 'EXPORT' | translate }}
      </summary>
      <!-- Safari on a Mac gives the focus to no button that is pressed, but to what is around it. -->
      <ul class="pop-over" tabindex="-1">
        @for (kind of kinds; track kind.text) {
          <li>
            <button class="link" type="button" [disabled]="page().busy()" (click)="write(kind.act)">
              {{ kind.text | translate }}
            </button>
          </li>
        }
      </ul>
    </details>
  `,
  styleUrl: './batch-exports.css',
  imports: [TranslatePipe],
})
export class BatchExports {
  private readonly dayOrder = inject(AppSessionObject).text(enAppSession.DateFormatID);
  private readonly device = inject(Device);
  private readonly say = injectSay();

  readonly page = input.required<PageVisit>();
  readonly grid = input.required<BatchGrid>();

  protected readonly isOpen = signal(false);
  protected readonly kinds = [
    { text: 'EXPORT_BATCHES', act: () => this.export() },
    { text: 'EXPORT_SESSIONS', act: () => this.exportNewWorkbook() },
    { text: 'EXPORT_AS_SHOWN', act: () => this.fireEvent() },
  ];

  protected leave(event: FocusEvent): void {
    if (isLeft(event)) this.isOpen.set(false);
  }

  protected async write(act: () => Promise<void>): Promise<void> {
    this.isOpen.set(false);
    await this.page().run('export', act);
  }

  /** All batches as they came, or the ticked ones by their keys, which lose their ticks then. */
  private async export(): Promise<void> {
    const columns = this.grid().allColumns;
    const name = 'TrainingBatchDetail';
    await this.save(name, listSheet(name, this.chosen(), columns, this.say, this.dayOrder));
    this.grid().untick();
  }

  private async exportNewWorkbook(): Promise<void> {
    await this.save('Test', sessionSheet(this.chosen()));
    this.grid().untick();
  }

  /** What one sees, on all pages. */
  private fireEvent(): Promise<void> {
    const { columns, rows } = this.grid().shown();
    const sheet = listSheet('Sheet1', rows, columns, this.say, this.dayOrder);
    const widths = columns.map((_, i) => ({ width: Math.round((i ? 100 : 150) / letter) }));
    return this.save('TrainingBatchList', { ...sheet, columns: widths });
  }

  private chosen() {
    const rows = this.grid().chosen();
    const isTicked = this.grid().ticked().size > 0;
    return isTicked ? sortRows(rows, [], { field: 'TrainingBatchID' }) : rows;
  }

  private async save(name: string, sheet: Sheet): Promise<void> {
    await saveFile(this.device, `${name}.xlsx`, await writeWorkbook([sheet]));
  }
}
