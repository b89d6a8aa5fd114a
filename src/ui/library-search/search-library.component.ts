/*
 * Filters the library's documents and lists what the server finds, as a page of its own or inside
 * another form that needs document ids. The form holds what the user is entering; `search` checks
 * it and copies it to `asked`, and only that copy feeds the request, so half-made changes leave
 * the list alone. The reply is then filtered by status and its flags are reworded before the grid
 * gets it. Ticks are held as texts here and leave as numbers.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { form, FormField, submit, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { kept } from '#core/kept';
import { load, type LogPlace } from '#core/load';
import type { PageVisit } from '#core/open-page';
import type { Segment } from '#core/target-address';
import { AdminLibraryService } from '#data/course-admin/admin-library.service';
import { documentCategories, type FoundDocument } from '#protocol/course-admin/documents';
import { isOn } from '#protocol/is-on';
import { AdminGrid } from '../admin-grid/admin-grid';
import { firstLook, type GridColumn, type LoadedRows, pageSizes } from '../admin-grid/grid-rows';
import { otherColumns } from '../admin-grid/other-columns';
import { ChoiceField } from '../choice-field/choice-field';
import { DayField } from '../day-field/day-field';
import { FormRow } from '../form-row/form-row';
import { showFirstFault } from '../form-row/first-fault';
import type { ListActions } from '../list-page/list-actions';
import { ListPage } from '../list-page/list-page';
import { Waiting } from '../load-failed/waiting';
import { PickTree } from '../pick-tree/pick-tree';
import { topicRows } from '../pick-tree/topic-rows';
import { TagField } from '../tag-field/tag-field';
import { TickList } from '../tick-list/tick-list';
import { ticksAfterSearch } from '../topic-maintenance/topics';

/**
 * One empty set serves three filters, and `clear` puts it back into the form, so nothing may add
 * to it: a change must bring a new set.
 */
const noIDs: ReadonlySet<string> = new Set();

/** What documents are searched by; what is empty narrows nothing. */
const everything = {
  name: '',
  code: '',
  categoryID: 0,
  status: '',
  keywords: noIDs,
  fromDate: '',
  toDate: '',
  topics: noIDs,
  formats: noIDs,
};
type Search = typeof everything;

const placeOf = (operation: string): LogPlace => [
  'SearchLibrary',
  'SearchLibraryComponent',
  operation,
];

/** Searches take days such as "2021/03/05". */
const searchDay = (day: string) => day.replaceAll('-', '/');

/** Finds documents of the library, to change or to choose them. */
@Component({
  selector: 'app-search-library',
  templateUrl: './search-library.component.html',
  styleUrl: './search-library.component.css',
  imports: [
    AdminGrid,
    ChoiceField,
    DayField,
    FormField,
    FormRow,
    ListPage,
    NgTemplateOutlet,
    PickTree,
    TagField,
    TickList,
    TranslatePipe,
    Waiting,
  ],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class SearchLibraryComponent {
  private readonly libraryService = inject(AdminLibraryService);

  readonly page = input.required<PageVisit>();
  readonly title = input('DOCUMENTS');
  readonly about = input('');
  readonly add = input('');
  readonly addPage = input<readonly Segment[]>();
  /** The page that shows a document; without it none opens. */
  readonly opens = input<(document: FoundDocument) => readonly Segment[]>();
  readonly actions = input<ListActions<FoundDocument>>();
  /** Whether it chooses documents for a form; their ticks then outlive other searches. */
  readonly inside = input(false, { transform: booleanAttribute });
  /** Ids that are ticked at first, whether the search finds them or not. */
  readonly selectIds = input<readonly number[]>([]);
  /** Whether all documents show before anybody has searched. */
  readonly gridFlag = input(false, { transform: booleanAttribute });
  /** After each tick for a form: the ids of all ticked documents. */
  readonly onSelectValue = output<readonly number[]>();

  // All this is still there when one comes back from a document.
  protected readonly form = form(kept('documentSearch', everything), (path) => {
    // The two days are given together or not at all. This rule finds a missing first day, the next
    // one a missing last day.
    validate(path.fromDate, ({ value, valueOf }) =>
      !value() && valueOf(path.toDate) ? { kind: 'open', message: 'FIRST_DAY_MISSING' } : undefined,
    );
    validate(path.toDate, ({ value, valueOf }) => {
      const start = valueOf(path.fromDate);
      if (start && !value()) return { kind: 'open', message: 'LAST_DAY_MISSING' };
      // Days compare as texts, which works because the year comes first and the widths are fixed:
      // "2021-03-04" is less than "2021-03-05". The same day at both ends is allowed.
      const isBackwards = start && value() < start;
      return isBackwards ? { kind: 'backwards', message: 'DOCFROMCANTGREATTO' } : undefined;
    });
  });
  /** Whether the filters that fold are in use. */
  protected readonly hasMore = Boolean(
    this.form.fromDate().value() ||
    this.form.keywords().value().size ||
    this.form.topics().value().size ||
    this.form.formats().value().size,
  );
  /**
   * The filters of the last valid search, undefined before the first one.
   */
  private readonly asked = kept<Search | undefined>('askedDocuments', undefined);

  protected readonly topics = load(
    placeOf('getTopicList'),
    () =>
      this.libraryService.getTopicList({
        topicID: 0,
        parentID: 0,
        domainID: this.page().visitor.domainID,
        name: '',
        image: '',
        description: '',
        isParent: 0,
        response: '',
      }),
    [],
  );
  protected readonly topicRows = computed(() => topicRows(this.topics.value()));
  protected readonly formats = load(
    placeOf('getDocumentType'),
    () =>
      this.libraryService.getDocType({
        Doc_Type: '',
        Ref_DocType_ID: 0,
        response: '',
        domainID: this.page().visitor.domainID,
      }),
    [],
  );
  /**
   * Ids become texts because the form's sets of ticks hold texts; a number would never match in
   * `search`.
   */
  protected readonly formatRows = computed(() =>
    this.formats.value().map(({ Doc_Type, Ref_DocType_ID }) => ({
      id: String(Ref_DocType_ID),
      text: Doc_Type,
    })),
  );
  protected readonly categories = documentCategories;

  private readonly found = load(placeOf('getDocumentList'), () => this.getDocumentList(), []);
  /**
   * Takes over the state of `found` and replaces only its value, so the grid sees the same loading
   * but other rows.
   */
  protected readonly documents: LoadedRows<FoundDocument> = {
    ...this.found,
    value: computed(() => {
      // The request doesn't carry the status, so it is applied here. With "Active" the rows whose
      // flag is on stay, with any other text those whose flag is off, and with an empty one all of
      // them.
      const status = this.asked()?.status;
      // The filter must come before the map, which overwrites the flag that it reads with "Yes" or
      // "No".
      return this.found
        .value()
        .filter(({ Active_Flag }) => !status || isOn(Active_Flag) === (status === 'Active'))
        .map((one) => ({
          ...one,
          Active_Flag: isOn(one.Active_Flag) ? 'Yes' : 'No',
          Is_Downloadable: isOn(one.Is_Downloadable) ? 'Yes' : 'No',
        }));
    }),
  };
  /** By how many the server has found, whatever their status. */
  protected readonly sizes = computed(() => {
    // Worked out outside the returned function, so that repeated calls get the same object until
    // another result arrives.
    const sizes = pageSizes(this.found.value().length);
    return () => sizes;
  });
  /**
   * Depends on the loaded rows too, since the columns after the first three are made from them.
   * Without `opens`, undefined is spread, which adds nothing to the name's column.
   */
  protected readonly columns = computed((): GridColumn<FoundDocument>[] => [
    { field: 'Document_Name', title: 'NAME', ...(this.opens() && { opens: this.opens() }) },
    { field: 'Active_Flag', title: 'ACTIVE' },
    { field: 'Is_Downloadable', title: 'DOWNLOADABLE', isSpare: true },
    ...otherColumns(this.documents.value(), 'Document_Name', 'Active_Flag', 'Is_Downloadable'),
  ]);
  /** What the form has chosen; until the user ticks a document, what it has come with. */
  private readonly chosen = signal<ReadonlySet<string> | undefined>(undefined);
  /**
   * An empty set is a choice as well. With `selectIds` of 4 and 7 the ticks start as "4" and "7";
   * once the user has unticked both, they stay empty and the ids don't come back.
   */
  protected readonly ticked = computed(
    () => this.chosen() ?? new Set(this.selectIds().map(String)),
  );
  protected readonly look = kept('list', firstLook);

  private getDocumentList() {
    // An earlier search goes before `gridFlag`. If there is neither, the result is undefined and
    // no request is made.
    const asked = this.asked() ?? (this.gridFlag() ? everything : undefined);
    // Sets go as one text: the topics "3" and "8" become "3,8", and an empty set becomes "". The
    // arguments go by position, so their order matters.
    return (
      asked &&
      this.libraryService.getDocumentList(
        this.page().visitor.domainID,
        searchDay(asked.fromDate),
        searchDay(asked.toDate),
        asked.code,
        asked.name,
        [...asked.keywords].join(),
        [...asked.topics].join(),
        String(asked.categoryID),
        [...asked.formats].join(),
      )
    );
  }

  protected async search(event?: Event): Promise<void> {
    event?.preventDefault(); // it may lie in another form
    // `submit` calls this only if the form is valid, so `asked` never takes days that the rules
    // above refuse.
    const search = () => {
      const asked = this.form().value();
      const formats = this.formatRows().map(({ id }) => id);
      // Leaves out formats that the loaded list doesn't offer, since the user couldn't see or
      // untick them. With "2" and "9" ticked and only 1 to 3 on offer, "2" alone is asked for; the
      // form itself keeps both.
      this.asked.set({ ...asked, formats: new Set(formats.filter((id) => asked.formats.has(id))) });
      return Promise.resolve();
    };
    if (!(await submit(this.form, search))) showFirstFault(this.form);
  }

  protected clear(): void {
    // Empties the fields only. `asked` stays, so the list does too until the next search.
    this.form().reset(everything);
  }

  protected leaveTopicSearch(): void {
    this.form.topics().value.update((ids) => ticksAfterSearch(this.topicRows(), ids));
  }

  /**
   * Gets the whole set of ticks, not just the changed one. From the first call on, this set
   * replaces `selectIds` in `ticked`.
   */
  protected onDocSelect(ids: ReadonlySet<string>): void {
    this.chosen.set(ids);
    this.onSelectValue.emit([...ids].map(Number));
  }
}
