import {
  Component,
  computed,
  effect,
  inject,
  input,
  type OnInit,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Helpers } from '#core/helpers';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import { readVisitor } from '#core/visitor';
import type { FormValue } from '#data/reports/filter-answers';
import { type PreviewReply, previewRows, unseenColumns } from '#data/reports/preview-rows';
import { type ReportField, rowsFor } from '#data/reports/report-fields';
import { type FilterSummary, ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import { newFilter } from '#data/reports/saved-answers';
import type {
  ReportApi,
  ReportSearchObject,
  UserFilter,
  UserFilterField,
} from '#protocol/reports/paths';
import { memberTitle } from '../report-grid/report-columns';
import { FormBuilderComponent } from '../form-builder/form-builder.component';
import { LoadFailed } from '../load-failed/load-failed';
import { Waiting } from '../load-failed/waiting';
import { CustomizeGridReportComponent } from '../report-grid/customize-grid-report.component';
import type { ReportGridOptions } from '../report-grid/report-columns';
import { type FilterOffer, SavedFilters } from '../save-filter/saved-filters';

/** Which users somebody has chosen, in the forms that pages need. */
export interface UserReportPayload {
  readonly FormData: FormValue;
  /** What a saved filter would keep of them. */
  readonly FilterData: UserFilter;
  readonly UserDeatils: ReportSearchObject;
  readonly userFormFill: FilterSummary;
}

/** Which users a report or a search is about: the fields and masters that it can be filtered by. */
@Component({
  selector: 'app-user-report',
  templateUrl: './user-report.component.html',
  imports: [
    CustomizeGridReportComponent,
    FormBuilderComponent,
    LoadFailed,
    SavedFilters,
    TranslatePipe,
    Waiting,
  ],
})
export class UserReportComponent extends BaseComponent implements OnInit {
  private readonly reportService = inject(ReportService);
  private readonly domainID = readVisitor(this._base._appSessionObject).domainID;
  private readonly form = viewChild(FormBuilderComponent);
  private readonly say = injectSay();

  readonly ModuleCode = input('');
  readonly ReportName = input('');
  readonly masterEnable = input(true);
  /** Whether the block itself can show the users, asked for under `apiName`. */
  readonly userreportbtn = input(false);
  readonly apiName = input<ReportApi>();
  /** The columns that the list of these users leaves out. */
  readonly deleteColumn = input<readonly string[]>([]);
  /** Lists of which the request tells the ticks in members of their own. */
  readonly extraFieldKey = input<readonly string[]>([]);
  /** What people can do with all filters at once. */
  readonly offers = input<readonly FilterOffer[]>([]);
  /** The chosen users, once the filters are there and after each change. */
  readonly onSubmit = output<UserReportPayload>();
  /** The user wants to see the report about these users. */
  readonly onViewReport = output();
  /** Enter was pressed in a field, for the page's own button. */
  readonly entered = output();

  protected readonly rows = load(
    ['report', 'UserReportComponent', 'getReportFilter'],
    () => this.reportService.getReportFilter(this.domainID, this.ModuleCode(), this.ReportName()),
    [],
  );
  protected readonly fields = computed(() =>
    ReportFilterUtil.dynamicFieldsCreate(rowsFor('USER', this.rows.value())),
  );
  protected readonly masters = computed(() => rowsFor('USERMASTER', this.rows.value()));
  protected readonly isAsking = signal(false);
  protected readonly found = signal<ReportGridOptions | undefined>(undefined);
  private readonly saved = signal<readonly UserFilterField[] | undefined>(undefined);
  protected readonly isRestoring = signal(false);
  /** The parts of the saved filter that aren't on offer here. */
  protected readonly lost = signal<readonly string[]>([]);

  /** The form, once it has these filters. */
  private readonly readyForm = computed(() => {
    const form = this.form();
    return this.rows.isReady() && form?.fields() === this.fields() ? form : undefined;
  });
  protected readonly chosen = computed((): UserReportPayload | undefined => {
    const form = this.readyForm();
    if (!form || this.saved()) return undefined;
    const value = form.value();
    const users = ReportFilterUtil.createObjectForFiletr(
      value,
      this.domainID,
      this.ReportName(),
      this.extraFieldKey(),
    );
    return {
      FormData: value,
      FilterData: { ...newFilter, userFilterFiled: ReportFilterUtil.saveUserFilter(value) },
      UserDeatils: { ...users, ReportType: 'PREVIEW' },
      userFormFill: form.summary(),
    };
  });

  /** Whether the filters are complete: the masters of a saved one load one after another. */
  readonly isReady = computed(() => this.chosen() !== undefined && !this.isRestoring());

  constructor() {
    super();
    effect(() => {
      const saved = this.saved();
      const form = this.readyForm();
      if (!saved || !form) return;
      void untracked(() => this.restore(form, saved));
      this.saved.set(undefined);
    });
    effect(() => {
      const chosen = this.chosen();
      if (chosen) this.onSubmit.emit(chosen);
    });
  }

  /** How many of the filters are in use. */
  readonly used = computed(() => this.form()?.used() ?? 0);

  /** Whether all filters are valid; else focuses the first one that isn't. */
  check(): boolean {
    return this.form()?.check() ?? true;
  }

  /**
   * Called by the page's own button. Does nothing while a filter is invalid: that would be left
   * out, and the report would list everybody.
   */
  viewReport(): void {
    if (this.check()) this.onViewReport.emit();
  }

  getformFieldsData(): readonly ReportField[] {
    return this.fields();
  }

  private async restore(
    form: FormBuilderComponent,
    saved: readonly UserFilterField[],
  ): Promise<void> {
    const { _alertService, _globalErrorHandler } = this._base;
    this.isRestoring.set(true);
    this.lost.set([]);
    try {
      const { fields, values } = await form.start(saved);
      this.lost.set([
        ...fields.map((name) => memberTitle(name, this.say)),
        ...values.map((id) => this.say('NO_LONGER_OFFERED', { id })),
      ]);
    } catch (error) {
      _alertService.error('SOMETHING_WENT_WRONG');
      _globalErrorHandler.logError(error, 'report', 'UserReportComponent', 'masterManagement');
    } finally {
      this.isRestoring.set(false);
    }
  }

  /** Shows the users that the filters select. */
  protected async getGridData(): Promise<void> {
    const chosen = this.chosen();
    const apiName = this.apiName();
    if (!chosen || !apiName || this.isAsking()) return;
    const { _alertService, _globalErrorHandler } = this._base;
    this.isAsking.set(true);
    Helpers.setLoading(true, true);
    try {
      const request = { ...chosen.UserDeatils };
      const reply = this.reportService.ElearnReports<PreviewReply>(request, apiName);
      const data = previewRows(await ask(reply));
      // The page answers before it draws ten thousand people.
      if (data.length > 2000) await new Promise((resolve) => setTimeout(resolve));
      this.found.set({
        data,
        xlsFileName: 'UserDetails',
        formFillData: chosen.userFormFill,
        deleteColumn: [...unseenColumns, ...this.deleteColumn()],
      });
    } catch (error) {
      _alertService.error('SOMETHING_WENT_WRONG');
      _globalErrorHandler.logError(error, 'report', 'UserReportComponent', 'getGridData');
    } finally {
      this.isAsking.set(false);
      Helpers.setLoading(false);
    }
  }

  /** Begins anew, with what a saved filter chose; empty without one. */
  ngOnInit(saved: readonly UserFilterField[] = []): void {
    this.saved.set(saved);
  }
}
