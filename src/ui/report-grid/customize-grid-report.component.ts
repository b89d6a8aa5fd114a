/*
 * Shows a report's rows in a grid whose columns people can choose, and writes them to a workbook.
 * The rows first get a member for each master, and the column names come from them unless
 * `gridColumns` gives some. From these names follow the choices, the grid's columns and the
 * workbook's headings. Ticks change the grid only once `saveFilter` applies them, and they never
 * affect the workbook.
 */
import {
  Component,
  computed,
  inject,
  input,
  output,
  signal,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { injectSay } from '#core/say';
import { AdminGrid } from '../admin-grid/admin-grid';
import { cellValue, rowsAtHand } from '../admin-grid/grid-rows';
import { DialogFrame } from '../dialog-frame/dialog-frame';
import { ClickOutsideDirective } from '../fields/click-outside.directive';
import { ExcelExportService } from '../sheets/excel-export.service';
import { TickList } from '../tick-list/tick-list';
import {
  bareName,
  columnTitle,
  columnWidth,
  gridColumn,
  type ReportGridOptions,
  rowsWithMasters,
  shownNames,
} from './report-columns';

/** The rows of a report, in a dialog that is open as long as it exists. */
@Component({
  selector: 'app-customizegridreport-report',
  templateUrl: './customize-grid-report.component.html',
  styleUrl: './customize-grid-report.component.css',
  imports: [AdminGrid, ClickOutsideDirective, DialogFrame, TickList, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class CustomizeGridReportComponent {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly excelExportService = inject(ExcelExportService);
  private readonly say = injectSay();

  readonly object = input.required<ReportGridOptions>();
  /** The columns in their order, where they are known before. */
  readonly gridColumns = input<readonly string[]>([]);
  readonly closed = output();

  protected readonly rows = computed(() => rowsWithMasters(this.object().data));
  private readonly names = computed(() =>
    this.gridColumns().length ? this.gridColumns() : shownNames(this.rows(), this.object()),
  );
  /**
   * Built from all names and not from the columns in view, so that a column that is hidden now can
   * be ticked again.
   */
  protected readonly choices = computed(() =>
    this.names().map((id) => ({ id, text: columnTitle(id, this.say) })),
  );
  /** The ticked columns, and those that show since they were applied; none are all. */
  protected readonly checkedColumnDisplay = signal<ReadonlySet<string>>(new Set());
  /**
   * What was last applied, kept apart from the ticks so that the grid stays still while somebody
   * is ticking.
   */
  private readonly picked = signal<ReadonlySet<string>>(new Set());
  /**
   * An empty set filters nothing, so applying no ticks shows every column. The width goes by the
   * member's name and not by its title: "CourseCompletionDate" has 20 letters and gets 200 pixels.
   */
  protected readonly columns = computed(() =>
    this.choices()
      .filter(({ id }) => !this.picked().size || this.picked().has(id))
      .map(({ id, text }) => ({
        ...gridColumn(id, text, this.object()),
        width: columnWidth(id),
      })),
  );
  protected readonly loaded = rowsAtHand(this.rows);
  /**
   * The value is itself a function that gives a list with a single size, 100 unless the options
   * name one.
   */
  protected readonly sizes = computed(() => {
    const { pageSize = 100 } = this.object();
    return () => [pageSize];
  });

  protected readonly isWriting = signal(false);
  protected readonly fault = signal('');

  protected saveFilter(): void {
    // Both signals now hold the same set, so a later tick has to put a new set in place and not
    // change this one.
    this.picked.set(this.checkedColumnDisplay());
  }

  protected resetFilter(): void {
    // Both have to be emptied: the ticks alone would leave the grid narrowed, and the applied set
    // alone would leave the boxes ticked.
    this.checkedColumnDisplay.set(new Set());
    this.picked.set(new Set());
  }

  /** All rows with all columns, whatever shows. */
  protected async downloadXlsFile(): Promise<void> {
    const { xlsFileName, formFillData } = this.object();
    // Pairs each column with its heading, since the cells below are stored under the headings.
    // With `sequenceChange`, "_#Region" is headed "Region".
    const heads = this.names().map((name) => {
      const isMaster = Boolean(this.object().sequenceChange) && name.includes('_#');
      const head = isMaster ? bareName(name) : this.say(`Report-${name}`);
      return [gridColumn(name, head, this.object()), head] as const;
    });
    // Where `cellValue` gives null or undefined, the column's text fills the cell if it has one.
    const rows = this.rows().map((row) =>
      Object.fromEntries(
        heads.map(([column, head]) => [head, cellValue(row, column) ?? column.text?.(row)]),
      ),
    );
    // Passed along so that the workbook learns the headings in the order of the names.
    const columns = heads.map(([, head]) => head);
    this.isWriting.set(true);
    this.fault.set('');
    try {
      await this.excelExportService.exportAsExcelFile(rows, xlsFileName, formFillData, columns);
    } catch (error) {
      // The error ends here: people see this text, the log gets the details, and `finally` lifts
      // the writing state either way.
      this.fault.set('SOMETHING_WENT_WRONG');
      this.errors.logError(error, 'report', 'CustomizeGridReportComponent', 'downloadXlsFile');
    } finally {
      this.isWriting.set(false);
    }
  }
}
