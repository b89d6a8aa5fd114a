/*
 * Searches for assessments by name and topic or by a report's filters, and hands the ticked ones
 * on to be assigned. Both kinds of search end in one kept value, the last question asked; the list
 * loads from it, so setting it is what starts a request. A new question first clears the row
 * ticks, which the export and the hand-over both read. The route's data chooses the variant, which
 * decides on the status, the filters and the links to the editor.
 */
import { Component, inject } from '@angular/core';
import { form, FormField, submit } from '@angular/forms/signals';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { filtersOfAssessments } from '#data/reports/assessment-filters';
import type { Answers, FormValue } from '#data/reports/filter-answers';
import { type FlatReportFilter, ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import { type AssessmentSearchRow, assessmentSequences } from '#protocol/assessments/assignment';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid } from '#ui/admin-grid/admin-grid';
import { firstLook, type GridColumn, sortRows } from '#ui/admin-grid/grid-rows';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { RangeField } from '#ui/day-field/range-field';
import { FormBuilderComponent } from '#ui/form-builder/form-builder.component';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { keptTicks } from '#ui/list-page/kept-ticks';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PickTree } from '#ui/pick-tree/pick-tree';
import { topicRows } from '#ui/pick-tree/topic-rows';
import { listSheet } from '#ui/sheets/list-sheet';
import { saveFile, writeWorkbook } from '#ui/sheets/sheets';
import { Tabs } from '#ui/tabs/tabs';
import { ticksAfterSearch } from '#ui/topic-maintenance/topics';
import { injectWayTo } from '#ui/way-to';
import { assessmentQuery, narrowsAssessments } from './assessment-query';
import { AssessmentSearchService } from './assessment-search.service';
import { AssignAssessmentService } from './assign-assessment.service';
import { type SearchVariant, searchVariants } from './search-variants';

/**
 * Both the start value and what clear() returns to. 'ALL' is sent as the sequence when none is
 * chosen.
 */
const nothing = { name: '', sequence: 'ALL', period: { from: '', to: '' } };

/** The last search: by name and topic, or by a report's filters. */
type Asked =
  | (typeof nothing & { readonly topics: readonly string[] })
  | { readonly filters: FlatReportFilter };

/** A day of 1900 stands for none. */
const dayText = (text: string) => (/^\s*(01\/01\/1900\s*)?$/.test(text) ? '-' : text);

/** The search for assessments, to assign them to users or to edit them. */
@Component({
  selector: 'app-admin-ams-assessmentsearch',
  templateUrl: './search-assessment.component.html',
  styles: `
    @layer page {
      #tmslistgrid {
        display: block;
        margin-top: var(--s3);
        scroll-margin-top: 80px; /* the header covers the page's top */
      }
    }
  `,
  imports: [
    AdminGrid,
    ChoiceField,
    FormBuilderComponent,
    FormField,
    FormRow,
    LoadFailed,
    PickTree,
    RangeField,
    Tabs,
    TranslatePipe,
    Waiting,
  ],
})
export class SearchAssessmentComponent extends BaseComponent {
  private readonly leadTo = injectWayTo();
  private readonly device = inject(Device);
  private readonly reportService = inject(ReportService);
  private readonly say = injectSay();
  private readonly service = inject(AssessmentSearchService);
  private readonly topicService = inject(AssignAssessmentService);

  /**
   * Read once from the route's snapshot, with 'plain' for a route that names none. The cast isn't
   * checked at run time, so a route must name a key of searchVariants.
   */
  protected readonly variant: SearchVariant =
    searchVariants[
      (inject(ActivatedRoute).snapshot.data['variant'] ?? 'plain') as keyof typeof searchVariants
    ];
  protected readonly page = openPage({
    module: 'TMSASSIGN',
    section: 'TMSASSIGN',
    action: 'CLASSROOMLISTCLICKED',
    message: 'CLASSROOMLIST',
  });
  private readonly domainID = this.page.visitor.domainID;
  /**
   * The names tell which operation is loading. The empty array is the value to show as long as
   * there are no topics.
   */
  protected readonly topics = load(
    ['SearchAssessmentModule', 'SearchAssessmentComponent', 'getTopicData'],
    () => this.topicService.getSetTopicList(this.domainID).pipe(map(topicRows)),
    [],
  );
  protected readonly sequences = assessmentSequences.map((id) => ({
    id,
    text: this.say(`SEQUENCE_${id}`),
  }));
  /**
   * Topic ticks live outside the form, so ask() has to add them to the question and clear() has to
   * empty them separately.
   */
  protected readonly checkedTreeKeys = kept<ReadonlySet<string>>('topics', new Set());
  /**
   * The action runs only if the form is valid, so ask() needs no check of its own.
   */
  protected readonly form = form(kept('criteria', nothing), {
    submission: { action: () => this.ask() },
  });

  protected readonly ways = [
    { key: 'criteria', text: 'SEARCH_BY_TOPIC' },
    { key: 'filters', text: 'SEARCH_BY_FILTERS' },
  ];
  /** The kind of search. Its two kinds can't be combined, so only one shows. */
  protected readonly way = kept('way', 'criteria');
  /**
   * A variant without filters gets an empty list and sends no request for them. Filters that can't
   * narrow a search for assessments are dropped, and a missing result also counts as an empty
   * list.
   */
  protected readonly filters = this.page.load(
    'loadLIFilters',
    async () => {
      if (!this.variant.hasFilters) return [];
      const report = ['ASSESSMENT', 'UNLOCKASSESSMENT'] as const;
      const lists = await this.reportService.asyncAssessmentApi(this.domainID, ...report);
      return filtersOfAssessments(lists)?.learning.filter(narrowsAssessments) ?? [];
    },
    [],
  );
  protected readonly answers = kept<Answers>('answers', new Map());
  /**
   * The filter answers in the shape of a request, as the form builder last gave them. It stays
   * empty until then, so a search before any answer sends no filters.
   */
  private filled: FlatReportFilter = {};

  /**
   * Undefined until the first search. As it is kept, coming back to the page asks the same
   * question again and shows its results.
   */
  private readonly asked = kept<Asked | undefined>('search', undefined);
  /**
   * The first function names the operation, the second makes the request. Both read the last
   * question, so a new one changes them together.
   */
  protected readonly found = load(
    () => {
      // The operator 'in' throws on undefined, so an empty object stands in before the first
      // search, which then counts as one by name.
      const operation =
        'filters' in (this.asked() ?? {}) ? 'searchFiltersAssessment' : 'searchAssessment';
      return ['SearchAssessmentModule', 'SearchAssessmentComponent', operation];
    },
    () => {
      const asked = this.asked();
      // Without a question there is no request. The follow-up hangs on the reply, so a failed
      // request neither moves the focus nor logs a success.
      return asked && this.request(asked).pipe(tap(() => this.follow(asked)));
    },
    [],
  );
  protected readonly columns: readonly GridColumn<AssessmentSearchRow>[] = [
    {
      field: 'name',
      title: 'ASSESSMENT',
      ...(this.variant.isForEditors && {
        // Only editors get this link. For the plain variant the spread adds nothing, and the name
        // stays mere text.
        opens: ({ assessmentID }) => ['assessment', 'edit', assessmentID],
      }),
    },
    { field: 'topicName', title: 'TOPIC' },
    {
      field: 'startDateTime',
      title: 'START',
      // A missing day becomes an empty text, which dayText shows as a dash, just like 01/01/1900
      // without a time.
      text: ({ startDateTime = '' }) => dayText(startDateTime),
    },
    {
      field: 'endDateTime',
      title: 'END',
      isSpare: true,
      text: ({ endDateTime = '' }) => dayText(endDateTime),
    },
  ];
  protected readonly look = kept('list', firstLook);
  /**
   * The keys are ids as text, so a numeric assessmentID must go through String() before it is
   * looked up here.
   */
  protected readonly checkedKeys = keptTicks();

  protected endTopicSearch(): void {
    this.checkedTreeKeys.update((ids) => ticksAfterSearch(this.topics.value(), ids));
  }

  /**
   * Submits the form by name and topic. If it isn't valid, no request is made and the first fault
   * is shown.
   */
  protected async searchAssessment(): Promise<void> {
    const { _alertService: alerts } = this._base;
    // Messages of an earlier try go first, or an old error would still stand above new results.
    alerts.clear();
    if (await submit(this.form)) return;
    // A range that runs backwards gets a message of its own; other faults, such as a missing end,
    // are only shown at their field.
    const isBackwards = this.form.period().errors()[0]?.kind === 'backwards';
    if (isBackwards) alerts.error('ASSESSMENTFROMCANTGRATETO');
    showFirstFault(this.form);
  }

  /**
   * Only notes the answers. The request waits until the user asks for the report.
   */
  protected getLiFormData(value: FormValue): void {
    this.filled = ReportFilterUtil.transactionAndLiObjectData(value);
  }

  protected searchFiltersAssessment(): void {
    this.search({ filters: this.filled });
  }

  /** Clears the form, but not the results. */
  protected clear(): void {
    // Resets the value and also the touched state, so no fault stays marked on an empty field.
    this.form().reset(nothing);
    this.checkedTreeKeys.set(new Set());
    this.checkedKeys.set(new Set());
  }

  protected goForAssignment(): void {
    this.handOver('searchuser');
  }

  protected assignByUserimport(): void {
    this.handOver('assignbyexcel');
  }

  /** Exports the ticked rows, or all if none is ticked. */
  protected async allLearningPathList(): Promise<void> {
    // Writes the rows that are loaded now; it doesn't ask the server again.
    await this.page.run('export', async () => {
      const ticked = this.checkedKeys();
      // Sorted by id, independent of the order that the user has chosen for the list.
      const all = sortRows(this.found.value(), this.columns, { field: 'assessmentID' });
      const chosen = all.filter((row) => ticked.has(String(row.assessmentID)));
      // With ticks on 5 and 9 and only 9 in the list, one row is exported. If neither is there,
      // all rows are.
      const rows = chosen.length ? chosen : all;
      const title = this.say(this.variant.title);
      const dayOrder = this._base._appSessionObject.text(enAppSession.DateFormatID);
      const sheet = listSheet(title, rows, this.columns, this.say, dayOrder);
      await saveFile(this.device, `${title}.xlsx`, await writeWorkbook([sheet]));
      // Tells why the file has more than was ticked. It comes after the saving, so it speaks of a
      // file that was written.
      if (ticked.size && !chosen.length) {
        this._base._alertService.warning(this.say('TICKED_ELSEWHERE', { count: ticked.size }));
      }
      // Reached only when the saving didn't throw, so after a failure the ticks are still there
      // for another try.
      this.checkedKeys.set(new Set());
    });
  }

  private ask(): Promise<void> {
    // Copies the topic ticks into an array. Ticks changed later have no effect on the list until
    // the next search.
    this.search({ ...this.form().value(), topics: [...this.checkedTreeKeys()] });
    // The form's action has to return a promise; one without a value reports no errors to
    // submit().
    return Promise.resolve();
  }

  /** Searches again, and clears the ticks of earlier rows. */
  private search(asked: Asked): void {
    // An old tick may belong to a row that the new list lacks, and would still be handed on for
    // assignment.
    this.checkedKeys.set(new Set());
    this.asked.set(asked);
  }

  private request(asked: Asked) {
    // Only a question by filters has this property, so the test also narrows the type for the
    // lines below.
    if ('filters' in asked)
      return this.service.getAssessmentsLists(assessmentQuery(this.domainID, asked.filters));
    const { name, period, sequence, topics } = asked;
    // Spread as the last two arguments, so the order must stay first day, then last day. Both are
    // empty without a range.
    const days = [period.from, period.to] as const;
    const { status } = this.variant;
    return this.service.getAssessmentList(this.domainID, name, topics, status, sequence, ...days);
  }

  private follow(asked: Asked): void {
    // Leads to the results only after a search by name and topic. The element is passed as a
    // function, so it is looked up when needed and not before the results are drawn.
    if (!('filters' in asked)) {
      this.leadTo(() => document.getElementById('tmslistgrid'));
    }
    this.page.log({
      module: 'Admin Assessment',
      section: 'Search Assessment',
      action: 'Search',
      message: 'Assessment Search Successfully',
      result: 'SUCCESS',
      status: 'SEARCH',
      isPlain: true,
    });
  }

  /**
   * Leaves the ids and names in the common service, then opens the page for people or for a sheet.
   * The order matters, as that page relies on what was set before.
   */
  private handOver(word: string): void {
    if (!this.checkedKeys().size) {
      this._base._alertService.error('PLEASESELECTASSESSFORASSIGN');
      return;
    }
    const { _commonService: handed } = this._base;
    // The ids travel as one text, such as '7,8'.
    handed.setAssignAssess([...this.checkedKeys()].join());
    // Notes the names of all rows in the list, ticked or not. Names from earlier searches stay in
    // the map, and a row without a name adds none.
    for (const { assessmentID, name } of this.found.value()) {
      if (name) handed.assessNames.set(String(assessmentID), name);
    }
    void this._base._navigation.navigate(['assess', word]);
  }
}
