/*
 * Searches training batches, either by quick filters or by the filters of a report, and acts on
 * those that are ticked. Both ways end in `search`, which holds a function that sends the request;
 * the grid can run it again, so an action refreshes the list with the same question. Actions run
 * through `page.run`, and their replies become the lines in `lines`. Tab, filters and search
 * outlive the component, while ticks and messages start empty each time.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { firstValueFrom, from, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { Answers } from '#data/reports/filter-answers';
import { noteUnused } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import { filtersOfTrainings } from '#data/reports/training-filters';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import type { BatchAction } from '#protocol/classroom/paths';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import { ChoiceField, type ChoiceID } from '#ui/choice-field/choice-field';
import { FormBuilderComponent } from '#ui/form-builder/form-builder.component';
import { FormRow } from '#ui/form-row/form-row';
import { Waiting } from '#ui/load-failed/waiting';
import { type MessageLine, MessageLines } from '#ui/message-lines/message-lines';
import { PageLink } from '#ui/page-link';
import { Tabs } from '#ui/tabs/tabs';
import { copyOf } from '../batch-editor/addressed-batch';
import { batchFilterRequest, unusedFilters } from '../batch-filter-request';
import { type BatchCriteria, searchArguments } from '../batch-search/batch-criteria';
import { BatchFilters } from '../batch-search/batch-filters';
import {
  BatchGrid,
  type BatchSearch,
  namesOf,
  type TickedBatches,
} from '../batch-search/batch-grid';
import { SessionCodes } from '../training-actions/session-codes';
import { TrainingBatchSearchService } from '../training-batch-search.service';
import { actionLines } from './action-lines';
import { BatchExports } from './batch-exports';

/**
 * Names the place that is logged when an operation fails.
 */
const placeOf = (operation: string) =>
  ['Search Classroom Training', 'TrainingListComponent', operation] as const;
/**
 * Used both to ask for the filters and to pick the saved ones that belong to this list.
 */
const report = 'CLASSROOMTRAININGINDIVIDUALREPORT';

/** The list of training batches with all actions on them. */
@Component({
  selector: 'app-training-batch-list',
  templateUrl: './training-batch-list.component.html',
  imports: [
    BatchExports,
    BatchFilters,
    BatchGrid,
    ChoiceField,
    FormBuilderComponent,
    FormRow,
    MessageLines,
    NzIconModule,
    PageLink,
    SessionCodes,
    Tabs,
    TranslatePipe,
    Waiting,
  ],
})
export class TrainingBatchListComponent extends BaseComponent {
  private readonly _trainingService = inject(TrainingBatchSearchService);
  private readonly _reportServices = inject(ReportService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly say = injectSay();

  protected readonly page = openPage({
    module: 'CLASSROOMLIST',
    section: 'CLASSROOMLIST',
    action: 'CLASSROOMLISTCLICKED',
    message: 'CLASSROOMLIST',
  });

  protected readonly tabs = [
    { key: 'quick', text: 'QUICK_SEARCH' },
    { key: 'form', text: 'SEARCH_BY_REPORT_FILTERS' },
  ];
  // Tab, filters and search are kept while the user looks at a batch.
  protected readonly tab = kept('tab', 'quick');
  protected readonly answers = kept<Answers>('filters', new Map());
  protected readonly search = kept<BatchSearch | undefined>('batch-search', undefined);
  /**
   * The grid's ticks by the id of the batch as a string. They can include batches that the latest
   * search has left out.
   */
  protected readonly ticked = signal<TickedBatches>(new Map());
  protected readonly lines = signal<readonly MessageLine[]>([]);
  /** The batch whose session codes show. */
  protected readonly codesOf = signal<number | string | undefined>(undefined);
  protected readonly codesPlace = placeOf('getTrainningSessionData');
  /**
   * Can be read only once the view exists, so it is used in handlers and not while the component
   * is being constructed.
   */
  private readonly grid = viewChild.required(BatchGrid);

  /**
   * Loads the fields of the report filters together with the user's saved filters. A saved filter
   * without a report name is offered too; one that names another report is not.
   */
  protected readonly filters = load(
    ['TMSIndividualReportModule', 'TMSIndividualReportComponent', 'getLIFilters'],
    () =>
      from(
        this._reportServices.asyncTrainingApi(this.page.visitor.domainID, 'TRAINING', report),
      ).pipe(
        map((lists) => ({
          // Only these fields are part of the request.
          fields: noteUnused(
            filtersOfTrainings(lists)?.learning ?? [],
            new Set(unusedFilters),
            'FILTER_UNUSED',
          ),
          saved: (lists.userFilter ?? []).filter(
            ({ reportName }) => !reportName || reportName === report,
          ),
        })),
      ),
    { fields: [], saved: [] },
  );
  protected readonly savedFilters = computed(() =>
    this.filters.value().saved.map(({ userFilterID, userFilterName }) => ({
      id: userFilterID,
      text: userFilterName,
    })),
  );
  protected readonly savedFilter = kept<ChoiceID>('saved-filter', '');

  protected readonly actions = [
    { flag: 'ACTIVE', text: 'ACTIVATE', right: 'edit' },
    { flag: 'DEACTIVE', text: 'DEACTIVATE', right: 'edit' },
    { flag: 'DELETE', text: 'DELETE', right: 'delete' },
  ] as const;
  protected readonly commands: readonly RowCommand<TrainingBatchSearchRow>[] = [
    {
      title: 'COPY',
      icon: 'copy',
      // The id goes through `copyOf` before it is encrypted, so the address tells the editor to
      // copy the batch and not to open it for changes.
      act: ({ TrainingBatchID }) =>
        void this._base._navigation.navigate(editor(this.encrypted(copyOf(TrainingBatchID)))),
    },
    {
      title: 'SESSIONQRCODE',
      icon: 'qrcode',
      right: 'view',
      act: ({ TrainingBatchID }) => this.codesOf.set(TrainingBatchID),
    },
    {
      title: 'START_FEEDBACK',
      icon: 'comment',
      act: (row) => this.initiateFeedback(row),
    },
  ];
  /**
   * A new batch has the id "0", which goes into the address as it is; ids of existing batches are
   * encrypted first.
   */
  protected readonly addAddress = this._base._navigation.addressOf(editor('0'));
  protected readonly opens = ({ TrainingBatchID }: TrainingBatchSearchRow) =>
    editor(this.encrypted(TrainingBatchID));

  /**
   * The kept search is reduced to its request, which drops `scrolls`. If nothing was searched yet,
   * it stays undefined.
   */
  constructor() {
    super();
    // Whoever comes back stays at the top of the page.
    this.search.update((last) => last && { ask: last.ask });
  }

  protected getTrainingBatchList(criteria: BatchCriteria): void {
    // The arguments are fixed here, so a repetition after an action asks the same even if the user
    // has changed the filters since.
    const sent = searchArguments(this.page.visitor.domainID, criteria);
    const ask = () => this._trainingService.getBatchList(...sent);
    // `scrolls` is a function so that the messages are counted when it is called. While there are
    // some, it answers false, which keeps the result of an action in view.
    this.search.set({ ask, scrolls: () => !this.lines().length });
  }

  /** Fills in the filters from a saved one; without one it clears them. */
  protected useSavedFilter(id: ChoiceID, form: FormBuilderComponent): void {
    this.savedFilter.set(id);
    // The choices have their ids from these same filters. An id that isn't among them, like the ""
    // at the start, gives undefined.
    const saved = this.filters.value().saved.find(({ userFilterID }) => userFilterID === id);
    void form.start(saved?.userFilterFiled);
  }

  protected getTrainingBatchListFromFilters(form: FormBuilderComponent): void {
    const chosen = ReportFilterUtil.createObjectForFilter(form.value());
    // Built once for the same reason as in the quick search: each repetition sends an equal body.
    const request = batchFilterRequest(this.page.visitor.domainID, chosen);
    this.search.set({ ask: () => this._trainingService.getFiltersTrainingList(request) });
  }

  /**
   * Acts on the ticked batches and shows the outcome. Old messages go first, so they can't be
   * taken for the result of this action.
   */
  protected async deleteActiveBatch(action: BatchAction): Promise<void> {
    // The ticks are checked here because the grid's `chosen` also gives rows when nothing is
    // ticked, as the exports need. Without the check, an action could hit batches that nobody
    // chose.
    const rows = this.ticked().size ? this.grid().chosen() : [];
    this.lines.set([]);
    if (!rows.length) {
      this.lines.set([{ text: 'PLEASESELECTTRAINNGBATCH', isRefusal: true }]);
      return;
    }
    // Collects the outcome of the latest try. It stays empty if the user cancels the question, and
    // then no message shows.
    let lines: readonly MessageLine[] = [];
    const act = async () => {
      const told = await this.act(action, rows);
      lines = told ?? [];
      // Tells the dialog whether the action went through; after false it stays open for another
      // try. An empty list of lines still counts as true.
      return Boolean(told);
    };
    // Only deletion asks first, with the number and names of the batches.
    if (action !== 'DELETE') await act();
    else {
      await this.dialogs.confirm('DELETE_BATCHES', {
        params: { count: rows.length, names: namesOf(rows, this.say) },
        button: 'DELETE',
        isDanger: true,
        act,
      });
    }
    this.lines.set(lines);
  }

  /**
   * Sends one request for all the rows, with their ids joined by commas, and turns the reply into
   * messages. Gives undefined if the run didn't finish.
   */
  private act(
    action: BatchAction,
    rows: readonly TrainingBatchSearchRow[],
  ): Promise<readonly MessageLine[] | undefined> {
    const place = ['TrainingListModule', 'TrainingListCompoenent', 'deleteActiveBatch'] as const;
    return this.page.run(place, async () => {
      const keys = rows.map(({ TrainingBatchID }) => TrainingBatchID).join();
      const { domainID } = this.page.visitor;
      const request = this._trainingService.deleteActicveDective(keys, domainID, action);
      const reply = await firstValueFrom(request).catch((error: unknown) => {
        this.grid().repeat(); // the action may have succeeded though no answer came
        // The error is thrown again so that the page reports it. The ticks and the log entry below
        // are then left as they are.
        throw error;
      });
      const lines = actionLines(reply);
      // Those that he has ticked meanwhile stay.
      const acted = new Set(rows.map(({ TrainingBatchID }) => String(TrainingBatchID)));
      // Takes the batches that were sent out of the present ticks instead of clearing them all. If
      // B-12 was sent and B-9 ticked during the wait, B-9 stays. Ids are compared as strings,
      // since the keys of the map are strings.
      this.ticked.update((ticked) => new Map([...ticked].filter(([key]) => !acted.has(key))));
      // Without any line the reply said nothing about the batches, so the list isn't asked for
      // again.
      if (lines.length) this.grid().repeat();
      // One success is enough to log the action as done: "1 success" beside "no" counts as
      // SUCCESS. An empty reply counts as FAILED.
      this.note(
        action,
        lines.some(({ isRefusal }) => !isRefusal),
      );
      return lines;
    });
  }

  /**
   * Writes the action to the log. A deletion that worked reads "Training Batch DELETE
   * Successfully"; otherwise the last word is missing and the status says FAILED.
   */
  private note(action: BatchAction, isDone: boolean): void {
    const name = `Training Batch ${action}`;
    const said = isDone ? `${name} Successfully` : name;
    this.page.log({
      module: 'CLASSROOMLIST',
      section: 'CLASSROOMLIST',
      action: name,
      message: said,
      result: said,
      status: isDone ? 'SUCCESS' : 'FAILED',
    });
  }

  /**
   * Asks for feedback on one batch, after a question. Ticks play no part here, and nothing is sent
   * if the user declines.
   */
  private async initiateFeedback(row: TrainingBatchSearchRow): Promise<void> {
    const options = { params: { name: row.BatchID }, button: 'START_FEEDBACK' };
    if (!(await this.dialogs.confirm('FEEDBACK_SURE', options))) return;
    await this.page.run(placeOf('initiateFeedback'), async () => {
      const { domainID } = this.page.visitor;
      // The list is repeated after a success and after a failure alike, and the error still
      // reaches the page.
      const reply = await firstValueFrom(
        this._trainingService.initiateFeedback(row.TrainingBatchID, domainID),
      ).finally(() => this.grid().repeat()); // the training may be gone
      const [first] = reply ?? [];
      // Only the first message of the reply is shown. The dialog isn't awaited, so the run ends
      // without waiting for it.
      if (first?.message) void this.page.tellInDialog(first.message, { '*': { type: 'success' } });
    });
  }

  private encrypted(id: number | string): string {
    return this._base._encryptedStorage.addressId(id);
  }
}

/**
 * The route of the editor, shared by adding, opening and copying; only the id differs.
 */
const editor = (id: string) => ['classroomtraining', 'tmsadminview', id];
