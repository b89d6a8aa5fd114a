/*
 * Asks for a report with the chosen filters, shows a row for each user and exports these rows.
 * `viewReport` puts the choices into `asked`, from which `result` makes the request and has
 * `resultRows` turn the reply into rows. The grid's commands, the dialog with a user's entries and
 * the export work on those rows. The plan names the members of request and reply, the columns and
 * the file, so one component serves several reports.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load, type Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { rowsFor, textOf } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import { yearFirst } from '#protocol/dates';
import type { CalculatorCodeRow, CalculatorReportReply } from '#protocol/fittings/admin';
import type { ReportFilterRow, ReportRequest } from '#protocol/reports/paths';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { type CellValue, type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { FilterBlocks, type FilterChoice, type FilterPlan } from '#ui/report-frame/filter-blocks';
import { LocalizedExcelExportService } from '#ui/sheets/excel-export.service';
import { injectWayTo } from '#ui/way-to';
import { MappingCodeChoice, noCalculator } from '../admin/mapping-code-choice';
import { pagesFrom } from './page-sizes';
import type { CalculatorPlan } from './report-plans';
import { type Entry, exportRows, type ResultRow, resultRows } from './result-rows';

const moduleCode = 'BOMCAL';

/** A report on the calculators, with a row for each user. */
@Component({
  selector: 'app-calculator-report',
  templateUrl: './calculator-report.html',
  styleUrl: './calculator-report.css',
  imports: [
    AdminGrid,
    ChoiceField,
    DialogFrame,
    FilterBlocks,
    FormRow,
    MappingCodeChoice,
    TranslatePipe,
  ],
})
export class CalculatorReport extends BaseComponent {
  private readonly excel = inject(LocalizedExcelExportService);
  private readonly leadTo = injectWayTo();
  private readonly reportService = inject(ReportService);
  private readonly found = viewChild<ElementRef<HTMLElement>>('found');

  readonly page = input.required<PageVisit>();
  readonly plan = input.required<CalculatorPlan>();
  /** The calculators for the filter. Without them, the report is filtered by platforms. */
  readonly codes = input<Loaded<readonly CalculatorCodeRow[]>>();

  protected readonly chosen = signal(noCalculator);
  /**
   * The index becomes the id as a text, so ios has "1". The request gets the texts, not these ids.
   */
  protected readonly platforms = ['Web Browser', 'ios', 'Android'].map((text, id) => ({
    id: String(id),
    text,
  }));
  protected readonly checkedID = signal<readonly (number | string)[]>([]);
  protected readonly flags = [
    { id: 'All', text: 'LIST_EVERYBODY' },
    { id: 'Yes', text: 'LIST_WITH_ENTRIES' },
    { id: 'No', text: 'LIST_WITHOUT_ENTRIES' },
  ];
  protected readonly setIsActive = signal('All');

  /**
   * Computed rather than set at once, because a required input such as `plan` can't be read while
   * the fields are initialized.
   */
  protected readonly filters = computed((): FilterPlan => {
    const { api, reportName } = this.plan();
    return {
      moduleCode,
      reportName,
      api,
      unseen: [
        ...['Ref_User_ID', 'FirstName', 'LastName', 'MiddleName', 'Salutation'],
        ...['userMasters', 'trainingRequestReport'],
      ],
      // A missing list counts as empty. If no fields come of it, the result is undefined rather
      // than a block without fields.
      load: async (service, domainID) => {
        const lists: { reportFilter: readonly ReportFilterRow[] | null } = await service.syncApi(
          domainID,
          moduleCode,
          reportName,
        );
        const rows = rowsFor('LI', lists.reportFilter ?? []);
        const learning = ReportFilterUtil.dynamicFieldsCreate(rows, {}, { first: {} });
        return learning.length ? { learning, records: [] } : undefined;
      },
      learning: 'ENTRIES',
      isOptional: true,
    };
  });

  /**
   * Undefined until the first click on the button, which keeps `result` from sending a request
   * when the page opens.
   */
  private readonly asked = signal<ReportRequest | undefined>(undefined);
  /**
   * A reply of null is read as an empty object, for which `resultRows` gives no rows. The view
   * moves to the result only after the reply has been turned into rows, so a failed request
   * doesn't move it.
   */
  protected readonly result = load(
    () => ['calculatorreport', this.plan().reportName, 'viewReport'],
    () => {
      const asked = this.asked();
      const plan = this.plan();
      return (
        asked &&
        this.reportService.getUserAccessReport<CalculatorReportReply | null>(asked, plan.api).pipe(
          map((reply) => resultRows(plan, reply ?? {})),
          tap(() => this.showResult()),
        )
      );
    },
    [],
  );
  /**
   * Holds the `Ref_User_ID` of the ticked rows. A set keeps the order of insertion, on which the
   * order of the export rests.
   */
  protected readonly checkedKeys = signal<ReadonlySet<string>>(new Set());
  /**
   * With 250 users the sizes are 100 and 250, with 80 users just 80, and with none the list is
   * empty.
   */
  protected readonly userPages = pagesFrom(100);
  /** The columns. Name, code and e-mail address show at first, the others can be chosen. */
  protected readonly columns = computed((): readonly GridColumn<ResultRow>[] => {
    const seen = ['FullName', 'User_Code', 'EmailID'];
    // Leaves out the three columns already shown, or they would appear twice. For the articles in
    // the shop, this leaves `MobileNumber` and the five fields of the place.
    const others = this.plan().userColumns.filter((name) => !seen.includes(name));
    return [
      ...seen.map((field) => ({ field, title: field })),
      { field: 'entries', title: 'ENTRIES', value: ({ entries }) => entries.length },
      ...others.map((field) => ({ field, title: field, isHidden: true })),
    ];
  });
  protected readonly commands: readonly RowCommand<ResultRow>[] = [
    {
      title: 'SHOW_ENTRIES',
      icon: 'eye',
      right: 'view',
      // Users without entries are listed too, but the dialog would have nothing to show for them.
      isFor: ({ entries }) => entries.length > 0,
      act: (row) => this.shown.set(row),
    },
  ];

  /** The user whose entries show in the dialog. */
  protected readonly shown = signal<ResultRow | undefined>(undefined);
  /**
   * Follows `shown`, so another user brings other entries, and no user gives an empty list.
   */
  protected readonly entries = rowsAtHand(computed(() => this.shown()?.entries ?? []));
  protected readonly entryPages = pagesFrom(50);
  protected readonly entryColumns = computed((): readonly GridColumn<Entry>[] =>
    this.plan().columns.map(([field, title]) => ({
      field,
      title,
      // The field differs from plan to plan, so the value is looked up by name and days are
      // converted on the way.
      value: (entry) => entryValue(entry[field]),
    })),
  );

  protected nameOf(user: ResultRow): string {
    return textOf(user['FullName']);
  }

  /**
   * Builds the request from the filter blocks and this component's own fields. The plan decides
   * the names: the access report sends `REF_USER_ID` and `platformType`, the other two send
   * `UserID` and `CalculatorName`.
   */
  protected viewReport({ learning, users }: FilterChoice): void {
    const { askedBy, narrowedBy } = this.plan();
    // Empty codes drop out before the join. A mapping code "DRAWERS" alone gives "DRAWERS", and
    // with a calculator code "A" it gives "DRAWERS,A".
    const { calculatorCode, mappingCode } = this.chosen();
    // Filtering the list, instead of looking up each ticked id, keeps the list's order: the ids
    // "2" and "1" give "ios,Android".
    const names = this.platforms.filter(({ id }) => this.checkedID().includes(id));
    // The ticks belong to the former result and would otherwise carry over to users with the same
    // ids in the new one.
    this.checkedKeys.set(new Set());
    // Later members win, so the fixed ones replace any of the same name from the filters. The
    // object is new on each call, so the signal changes even if the choices are the same.
    this.asked.set({
      ...users,
      ...learning,
      ReportType: 'NORMAL',
      [askedBy]: this._base._appSessionObject.text(enAppSession.UserAccountID),
      ...(narrowedBy === 'calculator'
        ? { CalculatorName: [mappingCode, calculatorCode].filter(Boolean).join() }
        : { platformType: names.map(({ text }) => text).join() }),
      Flag: this.setIsActive(),
    });
  }

  private showResult(): void {
    // Passes a function, not the element, so that the element is looked up when it is needed and
    // not already here.
    this.leadTo(() => this.found()?.nativeElement);
  }

  /** Exports the ticked users in the order of their ticks, or all. */
  protected async getXlxReport(): Promise<void> {
    const plan = this.plan();
    await this.page().run('getXlxReport', async () => {
      const rows = this.result.value();
      const byID = new Map(rows.map((row) => [row.Ref_User_ID, row]));
      // Goes through the ticks, not the rows, to keep the order of ticking. An id without a row
      // adds nothing.
      const ticked = [...this.checkedKeys()].flatMap((id) => byID.get(id) ?? []);
      // These are the names under which `exportRows` files the values: a user's by field, an
      // entry's by column title.
      const columns = [...plan.userColumns, ...plan.columns.map(([, title]) => title)];
      const records = exportRows(plan, ticked.length ? ticked : rows);
      await this.excel.exportAsExcelFile(records, plan.fileName, '', columns);
      // Reached only if the export succeeds. After a failure the ticks remain for another attempt.
      this.checkedKeys.set(new Set());
    });
  }
}

/** Days come without a time, which lists would show as written. */
function entryValue(value: unknown): CellValue {
  // Only a bare day such as "2024-03-05" matches. A text with a time after it, a number or a
  // missing value is passed on unchanged.
  const text = textOf(value);
  return /^\d{4}-\d\d-\d\d$/.test(text) ? yearFirst(text) : (value as CellValue);
}
