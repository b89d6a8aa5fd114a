import { NgTemplateOutlet } from '@angular/common';
import {
  booleanAttribute,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { NzPaginationModule } from 'ng-zorro-antd/pagination';
import { AppSessionObject } from '#core/app-session-object';
import { NavigationService } from '#core/navigation.service';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '../empty-state/empty-state';
import { rowsInView } from '../lists/rows-in-view';
import { FailedLine } from '../load-failed/failed-line';
import { LoadFailed } from '../load-failed/load-failed';
import { PageLink } from '../page-link';
import { TickList } from '../tick-list/tick-list';
import { EditedCell } from './edited-cell';
import {
  cellText,
  cellValue,
  type CellValue,
  filterRows,
  firstLook,
  type GridColumn,
  type GridLook,
  groupColumns,
  hasText,
  isBare,
  isFilled,
  lastingRows,
  type Order,
  pageSizes,
  sortRows,
  wholeTitle,
} from './grid-rows';

let grids = 0;

/** How many filters show before the user asks for more. */
const firstFilters = 3;

/** What can be done to a single row. */
export interface RowCommand<Row> {
  /** The word's text key. */
  readonly title: string;
  readonly icon: string;
  /** "edit" unless given. */
  readonly right?: 'edit' | 'view' | 'delete';
  /** Which rows have it; all unless given. */
  readonly isFor?: (row: Row) => boolean;
  readonly act: (row: Row) => unknown;
}

/**
 * Rows in memory: pages, order, filters, and ticks that last over all of them. What stands inside
 * is done to the ticked rows.
 */
@Component({
  selector: 'app-admin-grid',
  templateUrl: './admin-grid.html',
  imports: [
    EditedCell,
    EmptyState,
    FailedLine,
    LoadFailed,
    NgTemplateOutlet,
    NzIconModule,
    NzPaginationModule,
    PageLink,
    TickList,
    TranslatePipe,
  ],
})
export class AdminGrid<Row extends object> {
  /** The page whose rights decide on commands and fields; without it the grid locks none. */
  readonly page = input<PageVisit>();
  readonly rows = input.required({ transform: lastingRows<Row> });
  /** The field that identifies a row. Without it there is nothing to tick, and edited cells lose the focus. */
  readonly rowKey = input<keyof Row & string>();
  /** Whether rows with a key can be ticked. */
  readonly hasTicks = input(true);
  readonly columns = input.required<readonly GridColumn<Row>[]>();
  /** Whether ticks stay when their rows leave the list, as in a form. */
  readonly keepsTicks = input(false, { transform: booleanAttribute });
  readonly commands = input<readonly RowCommand<Row>[]>([]);
  /** What screen readers call a row; the text of its naming column unless given. */
  readonly calledBy = input<(row: Row) => string | undefined>();
  /** The order to begin with; unless given, the one in which the rows come. */
  readonly sortedBy = input<Order>();
  /**
   * How many rows a page can have, by the number of those found. The first choice is the usual one;
   * without any, all stand on one page.
   */
  readonly sizes = input(pageSizes);
  /** Whether sorting orders only the page on view, and moves no row to another page. */
  readonly sortsPage = input(false, { transform: booleanAttribute });
  readonly hasFilters = input(true);
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');
  /** Keys of the ticked rows, as texts. */
  readonly ticked = model<ReadonlySet<string>>(new Set());
  /** How many ticked rows can be acted on; given where some may have left the list. */
  readonly tickCount = input<number>();
  readonly look = model(firstLook);
  readonly opened = output<Row>();

  private readonly dayOrder = inject(AppSessionObject).text(enAppSession.DateFormatID);
  private readonly navigation = inject(NavigationService);
  private readonly say = injectSay();
  private readonly table = viewChild<ElementRef<HTMLTableElement>>('table');

  /** The addresses of rows. They are kept, since an encrypted id looks different each time. */
  private readonly addresses = new WeakMap<Row, string>();
  protected readonly sizeId = `page-size-${grids++}`;
  protected readonly hasAllFilters = signal(false);
  /** The columns that the user has picked to show or hide. The first one always shows. */
  private readonly picked = signal<Readonly<Record<string, boolean>>>({});
  readonly shown = computed(() =>
    this.columns().filter(({ field, isHidden }, i) => !i || (this.picked()[field] ?? !isHidden)),
  );
  protected readonly groups = computed(() => groupColumns(this.shown()));
  protected readonly isGrouped = computed(() => this.groups().some(({ group }) => group));
  /** The headings that several columns share, by the first of these. */
  protected readonly headings = computed(
    () => new Map(this.groups().map(({ columns: [first], group }) => [first, group || null])),
  );
  private readonly nameColumn = computed(
    () => this.shown().find(({ isName }) => isName) ?? this.shown()[0],
  );
  private readonly needed = computed(() => this.shown().filter((column) => !this.isSpare(column)));
  /** Columns whose cells show their column's name on phones, where the grid has no head. */
  private readonly bare = computed(() => {
    const columns = this.needed().filter((column) => column !== this.nameColumn());
    return new Set(columns.filter((one) => isBare(this.rows().value(), one, this.dayOrder)));
  });
  /**
   * Whether each cell on phones has a line of its own. Else a row has two lines, with room for four
   * cells and the name of one column.
   */
  protected readonly isLabelled = computed(
    () =>
      this.bare().size > (this.needed().length > 4 ? 0 : 1) ||
      this.shown().some(({ group, isName }) => group || isName),
  );
  protected readonly shownFields = computed(() => new Set(this.shown().map(({ field }) => field)));
  protected readonly pickable = computed(() => {
    const columns = this.columns().some(({ isHidden }) => isHidden) ? this.columns() : [];
    return columns.slice(1).map((column) => ({ id: column.field, text: this.titleOf(column) }));
  });
  /** Columns to sort and filter by. Those that are edited would move their rows meanwhile. */
  protected readonly readable = computed(() =>
    this.columns().filter((column) => hasText(column) && !column.change),
  );
  protected readonly filters = computed(() => {
    const byName = this.readable().filter(({ isName }) => isName);
    const all = [...new Set([...byName, ...this.readable()])];
    return this.hasAllFilters() ? all : all.slice(0, firstFilters);
  });
  protected readonly hasMoreFilters = computed(
    () => this.readable().length > this.filters().length,
  );
  private readonly order = computed(() => this.look().order ?? this.sortedBy());
  private readonly sorted = computed(() =>
    this.sortsPage() ? this.rows().value() : this.inOrder(this.rows().value()),
  );
  private readonly wanted = computed(() => this.look().wanted);
  /** The rows that the filters leave, in the chosen order. */
  readonly found = computed(() =>
    filterRows(this.sorted(), this.columns(), this.wanted(), this.dayOrder),
  );

  protected readonly offeredSizes = computed(() => this.sizes()(this.found().length));
  protected readonly size = computed(() => {
    const [first = this.found().length] = this.offeredSizes();
    const { size } = this.look();
    return this.offeredSizes().includes(size) ? size : first;
  });
  protected readonly pageIndex = computed(() => {
    const last = Math.max(1, Math.ceil(this.found().length / this.size()));
    return Math.min(this.look().page, last);
  });
  private readonly onPage = computed(() => {
    const start = (this.pageIndex() - 1) * this.size();
    const rows = this.found().slice(start, start + this.size());
    return this.sortsPage() ? this.inOrder(rows) : rows;
  });
  protected readonly view = rowsInView(this.onPage, (row) => this.key(row), this.table, 8);

  private readonly tickedFound = computed(() =>
    this.ticked().size ? this.found().filter((row) => this.isTicked(row)).length : 0,
  );
  protected readonly hasAllTicks = computed(() => this.tickedFound() === this.found().length);
  protected readonly hasSomeTicks = computed(() => this.tickedFound() > 0 && !this.hasAllTicks());

  protected readonly offered = computed(() =>
    this.commands().filter(({ right = 'edit' }) => this.page()?.can(right) ?? true),
  );
  protected readonly isLocked = computed(() => !(this.page()?.can('edit') ?? true));
  /** The classes of each column's cells. On phones the last one kept stands beside the name. */
  protected readonly classes = computed(() => {
    const columns = this.shown();
    const last = this.needed().findLast(({ change }) => !change);
    return new Map(
      columns.map((column) => [
        column,
        [
          column === this.nameColumn() ? 'name' : column === last && 'last',
          this.isNumeric(column) && 'number',
          this.bare().has(column) && 'bare',
          this.isSpare(column) && 'spare',
          column.change && 'edited',
        ]
          .filter(Boolean)
          .join(' '),
      ]),
    );
  });

  /** Whether the user has filtered, paged or loaded more: then screen readers tell the result. */
  private readonly isAsked = signal(false);
  protected readonly news = computed(() => {
    if (!this.isAsked() || this.rows().status() !== 'ready') return '';
    const count = this.found().length;
    const text = this.say('FOUND_COUNT', { count });
    if (count <= this.size()) return text;
    const first = (this.pageIndex() - 1) * this.size() + 1;
    return `${text}: ${first} – ${Math.min(count, first + this.size() - 1)}`;
  });

  constructor() {
    // Another list starts anew; the same one, loaded again, stays as it was looked at.
    let before = '';
    let count = 0;
    effect(() => {
      const status = this.rows().status();
      const now = status === 'ready' ? this.rows().value().length : count;
      const isLonger = before === 'ready' && now !== count;
      if (isLonger || (before && status === 'loading')) this.isAsked.set(true);
      count = now;
      if (status === 'loading' && before === 'ready') untracked(() => this.beginAnew());
      before = status;
    });
  }

  private beginAnew(): void {
    this.look.set(firstLook);
    if (!this.keepsTicks()) this.ticked.set(new Set());
  }

  /** The name of an arrow that turns pages, for screen readers; null for page numbers. */
  protected stepName(kind: string): string | null {
    const last = Math.ceil(this.found().length / this.size());
    const names: Readonly<Record<string, string>> = {
      prev: this.say('PREVIOUS'),
      next: this.say('NEXT'),
      prev_5: String(Math.max(1, this.pageIndex() - 5)),
      next_5: String(Math.min(last, this.pageIndex() + 5)),
    };
    return names[kind] ?? null;
  }

  /** Whether an arrow is locked, since the list is at its first or last page. */
  protected isNowhere(kind: string): boolean {
    const last = Math.ceil(this.found().length / this.size());
    return this.pageIndex() === { prev: 1, next: last }[kind];
  }

  protected titleOf(column: GridColumn<Row>): string {
    return wholeTitle(column, this.say);
  }

  /** The texts of all rows found, for paper: the page shows but some of them. */
  printedRows(): string[][] {
    return this.found().map((row) => this.shown().map((column) => this.text(row, column)));
  }

  private inOrder(rows: readonly Row[]): readonly Row[] {
    const order = this.order();
    return order ? sortRows(rows, this.columns(), order) : rows;
  }

  protected key(row: Row): unknown {
    const field = this.rowKey();
    return field ? String(row[field]) : row;
  }

  protected isTicked(row: Row): boolean {
    return this.ticked().has(this.key(row) as string);
  }

  protected value(row: Row, column: GridColumn<Row>): CellValue {
    return cellValue(row, column);
  }

  /** The page that the cell leads to; "" for none. */
  protected addressOf(row: Row, { opens }: GridColumn<Row>): string {
    if (typeof opens !== 'function') return '';
    const address = this.addresses.get(row) ?? this.navigation.addressOf(opens(row));
    this.addresses.set(row, address);
    return address;
  }

  protected text(row: Row, column: GridColumn<Row>): string {
    return cellText(row, column, this.dayOrder);
  }

  /** The row's name for screen readers. */
  protected nameOf(row: Row): string {
    const first = this.readable().find(({ isName }) => isName) ?? this.readable()[0];
    return this.calledBy()?.(row) ?? (first ? this.text(row, first) : '');
  }

  private isSpare({ field, isSpare }: GridColumn<Row>): boolean {
    return Boolean(isSpare) && !this.picked()[field];
  }

  private isNumeric(column: GridColumn<Row>): boolean {
    const row = this.rows()
      .value()
      .find((one) => isFilled(cellValue(one, column)));
    return row !== undefined && !column.text && typeof cellValue(row, column) === 'number';
  }

  protected direction({ field }: GridColumn<Row>): 'ascending' | 'descending' | null {
    const order = this.order();
    if (!order || order.field !== field) return null;
    return order.isDescending ? 'descending' : 'ascending';
  }

  /** Sorts by a column: upwards, then downwards, then as the rows came. */
  protected sort(column: GridColumn<Row>): void {
    const direction = this.direction(column);
    const field = direction === 'descending' ? '' : column.field;
    this.change({ order: { field, isDescending: direction === 'ascending' } });
  }

  protected filter({ field }: GridColumn<Row>, text: string): void {
    this.change({ wanted: { ...this.look().wanted, [field]: text }, page: 1 });
  }

  protected pick(fields: ReadonlySet<string>): void {
    this.picked.set(Object.fromEntries(this.pickable().map(({ id }) => [id, fields.has(id)])));
  }

  protected change(look: Partial<GridLook>): void {
    this.isAsked.set(true);
    this.look.update((old) => ({ ...old, ...look }));
  }

  protected tick(rows: readonly Row[], isTicked: boolean): void {
    const ticked = new Set(this.ticked());
    for (const row of rows) ticked[isTicked ? 'add' : 'delete'](this.key(row) as string);
    this.ticked.set(ticked);
  }
}
