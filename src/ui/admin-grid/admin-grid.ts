import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { NzInputModule } from 'ng-zorro-antd/input';
import { NzPaginationModule } from 'ng-zorro-antd/pagination';
import { NzSelectModule } from 'ng-zorro-antd/select';
import { AppSessionObject } from '#core/app-session-object';
import { injectSay } from '#core/say';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '../empty-state/empty-state';
import { rowsInView } from '../lists/rows-in-view';
import { LoadFailed } from '../load-failed/load-failed';
import {
  cellText,
  filterRows,
  type GridColumn,
  type LoadedRows,
  type Order,
  pageSizes,
  type RowKey,
  sortRows,
} from './grid-rows';

/** Filters that show before somebody asks for more. */
const firstFilters = 3;

/**
 * Rows in memory: pages, order, filters, and ticks that last over all of them. What stands inside
 * is done to the ticked rows.
 */
@Component({
  selector: 'app-admin-grid',
  templateUrl: './admin-grid.html',
  imports: [
    EmptyState,
    FormsModule,
    LoadFailed,
    NgTemplateOutlet,
    NzButtonModule,
    NzIconModule,
    NzInputModule,
    NzPaginationModule,
    NzSelectModule,
    TranslatePipe,
  ],
})
export class AdminGrid<Row extends object> {
  readonly rows = input.required<LoadedRows<Row>>();
  /** The field that identifies a row. */
  readonly rowKey = input.required<keyof Row & string>();
  readonly columns = input.required<readonly GridColumn<Row>[]>();
  /** The order to begin with; unless given, the one in which the rows come. */
  readonly sortedBy = input<Order>();
  /** The choices for the rows on a page, by how many there are. */
  readonly sizes = input(pageSizes);
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');
  /** Keys of the ticked rows. */
  readonly ticked = model<ReadonlySet<RowKey>>(new Set());
  readonly opened = output<Row>();

  private readonly dayOrder = inject(AppSessionObject).text(enAppSession.DateFormatID);
  private readonly say = injectSay();
  private readonly table = viewChild<ElementRef<HTMLTableElement>>('table');

  protected readonly wanted = signal<Readonly<Record<string, string>>>({});
  protected readonly order = linkedSignal(() => this.sortedBy());
  protected readonly hasAllFilters = signal(false);
  private readonly chosenSize = signal(0);
  private readonly chosenPage = signal(1);

  protected readonly filters = computed(() => {
    const columns = this.columns().filter(({ template }) => !template);
    return this.hasAllFilters() ? columns : columns.slice(0, firstFilters);
  });
  protected readonly hasMoreFilters = computed(
    () => this.columns().filter(({ template }) => !template).length > this.filters().length,
  );
  protected readonly found = computed(() =>
    filterRows(this.rows().value(), this.columns(), this.wanted(), this.dayOrder),
  );
  private readonly sorted = computed(() => {
    const order = this.order();
    return order ? sortRows(this.found(), order) : this.found();
  });

  protected readonly offeredSizes = computed(() => this.sizes()(this.found().length));
  /** Long lists have hundreds: as plain values they cost nothing until somebody opens them. */
  protected readonly sizeChoices = computed(() =>
    this.offeredSizes().map((count) => ({
      value: count,
      label: this.say('ROWS_ON_A_PAGE', { count }),
    })),
  );
  protected readonly size = computed(() => {
    const [first = this.found().length] = this.offeredSizes();
    return this.offeredSizes().includes(this.chosenSize()) ? this.chosenSize() : first;
  });
  protected readonly pageIndex = computed(() => {
    const last = Math.max(1, Math.ceil(this.found().length / this.size()));
    return Math.min(this.chosenPage(), last);
  });
  private readonly page = computed(() => {
    const start = (this.pageIndex() - 1) * this.size();
    return this.sorted().slice(start, start + this.size());
  });
  protected readonly view = rowsInView(this.page, (row) => this.key(row), this.table);

  private readonly tickedFound = computed(
    () => this.found().filter((row) => this.ticked().has(this.key(row))).length,
  );
  protected readonly hasAllTicks = computed(() => this.tickedFound() === this.found().length);
  protected readonly hasSomeTicks = computed(() => this.tickedFound() > 0 && !this.hasAllTicks());

  constructor() {
    // Another list starts anew; the same one, loaded again, stays as it was looked at.
    effect(() => {
      if (this.rows().status() !== 'loading') return;
      this.wanted.set({});
      this.chosenSize.set(0);
      this.chosenPage.set(1);
      this.ticked.set(new Set());
    });
  }

  protected key(row: Row): RowKey {
    return row[this.rowKey()] as RowKey;
  }

  protected text(row: Row, column: GridColumn<Row>): string {
    return cellText(row, column, this.dayOrder);
  }

  protected look(column: GridColumn<Row>): string {
    const [first] = this.columns();
    return [column === first && 'name', column.kind, column.isSpare && 'spare']
      .filter(Boolean)
      .join(' ');
  }

  protected direction({ field }: GridColumn<Row>): 'ascending' | 'descending' | null {
    const order = this.order();
    if (order?.field !== field) return null;
    return order.isDescending ? 'descending' : 'ascending';
  }

  protected sort(column: GridColumn<Row>): void {
    const isDescending = this.direction(column) === 'ascending';
    this.order.set({ field: column.field, isDescending });
  }

  protected filter({ field }: GridColumn<Row>, text: string): void {
    this.wanted.update((wanted) => ({ ...wanted, [field]: text }));
    this.chosenPage.set(1);
  }

  protected clearFilters(): void {
    this.wanted.set({});
  }

  protected turn(page: number): void {
    this.chosenPage.set(page);
  }

  protected resize(size: number): void {
    this.chosenSize.set(size);
    this.chosenPage.set(1);
  }

  protected tick(rows: readonly Row[], isTicked: boolean): void {
    const ticked = new Set(this.ticked());
    for (const row of rows) ticked[isTicked ? 'add' : 'delete'](this.key(row));
    this.ticked.set(ticked);
  }
}
