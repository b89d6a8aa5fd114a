/*
 * Offers three exports of training batches as .xlsx files in a menu. A click goes through `write`,
 * which closes the menu and runs the chosen export as a job of the page; the export builds one
 * sheet and hands it to `save`. Two of them take the chosen batches from the grid and clear the
 * ticks afterwards, while the third takes the columns and rows that the grid shows and leaves the
 * ticks alone.
 */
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

/** The width of a letter in pixels, since the columns of workbooks are measured in letters. */
const letter = 7;

/** The menu with the workbooks to which a list of batches can be exported. */
@Component({
  selector: 'app-batch-exports',
  template: `
    <details [open]="isOpen()" (toggle)="isOpen.set(menu.open)" (focusout)="leave($event)" #menu>
      <summary class="ant-btn">
        {{ 'EXPORT' | translate }}
      </summary>
      <!-- The list takes the focus, since Safari on a Mac doesn't give that to a clicked
           button. -->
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

  /**
   * The menu closes before the work starts, and its buttons are disabled while the page is busy,
   * so a second export has to wait for the first.
   */
  protected async write(act: () => Promise<void>): Promise<void> {
    this.isOpen.set(false);
    await this.page().run('export', act);
  }

  /** Exports all data of the ticked batches, or of all. The ticks are cleared. */
  private async export(): Promise<void> {
    const columns = this.grid().allColumns;
    const name = 'TrainingBatchDetail';
    // If building or saving the file fails, the await throws and the ticks stay for another try.
    await this.save(name, listSheet(name, this.chosen(), columns, this.say, this.dayOrder));
    this.grid().untick();
  }

  private async exportNewWorkbook(): Promise<void> {
    await this.save('Test', sessionSheet(this.chosen()));
    this.grid().untick();
  }

  /** Exports the list as it shows, with all its pages. */
  private fireEvent(): Promise<void> {
    const { columns, rows } = this.grid().shown();
    const sheet = listSheet('Sheet1', rows, columns, this.say, this.dayOrder);
    // The first column gets 150 pixels and the others 100. At 7 pixels a letter that makes 21 and
    // 14 letters.
    const widths = columns.map((_, i) => ({ width: Math.round((i ? 100 : 150) / letter) }));
    return this.save('TrainingBatchList', { ...sheet, columns: widths });
  }

  /**
   * Ticked batches are sorted by their id, so the file doesn't depend on the order in which they
   * were ticked. Without ticks the rows stay in the order in which the grid gives them.
   */
  private chosen() {
    const rows = this.grid().chosen();
    const isTicked = this.grid().ticked().size > 0;
    return isTicked ? sortRows(rows, [], { field: 'TrainingBatchID' }) : rows;
  }

  private async save(name: string, sheet: Sheet): Promise<void> {
    await saveFile(this.device, `${name}.xlsx`, await writeWorkbook([sheet]));
  }
}
