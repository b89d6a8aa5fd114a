import { Component, computed, effect, input, output, signal } from '@angular/core';
import type { PageVisit } from '#core/open-page';
import { type PersonFound, shownMasters } from '#protocol/audiences/user-search';
import { AdminGrid } from '../admin-grid/admin-grid';
import type { GridColumn, LoadedRows } from '../admin-grid/grid-rows';

/** The people whom a search has found, to tick. What stands inside is done to the ticked ones. */
@Component({
  selector: 'app-people-found',
  template: `
    <app-admin-grid
      emptyTitle="NOBODY_FOUND"
      [page]="page()"
      [rows]="rows()"
      [rowKey]="rowKey()"
      [columns]="allColumns()"
      [(ticked)]="ticked"
    >
      <ng-content />
    </app-admin-grid>
  `,
  imports: [AdminGrid],
})
export class PeopleFound<Row extends PersonFound> {
  readonly page = input<PageVisit>();
  readonly rows = input.required<LoadedRows<Row>>();
  readonly rowKey = input<keyof Row & string>('Ref_User_ID');
  /** What the page shows beside code, name and masters. */
  readonly columns = input<readonly GridColumn<Row>[]>([]);
  /** The ticked rows of all pages, in the order in which they were ticked. */
  readonly chosen = output<readonly Row[]>();

  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  protected readonly allColumns = computed((): readonly GridColumn<Row>[] => [
    { field: 'UserCode', title: 'SEARCH_USER_CODE' },
    { field: 'UserName', title: 'SEARCH_USER_NAME' },
    ...this.columns(),
    ...shownMasters.map((name) => ({
      field: name as keyof Row & string,
      name,
      isSpare: true,
      text: ({ Masters }: Row) =>
        Masters?.find(({ MasterName }) => MasterName === name)?.UserMaster ?? '',
    })),
  ]);

  untick(): void {
    this.ticked.set(new Set());
  }

  constructor() {
    const byKey = computed(
      () =>
        new Map(
          this.rows()
            .value()
            .map((row) => [String(row[this.rowKey()]), row]),
        ),
    );
    effect(() => {
      const rows = [...this.ticked()].flatMap((key) => byKey().get(key) ?? []);
      this.chosen.emit(rows);
    });
  }
}
