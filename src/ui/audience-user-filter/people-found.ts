import { Component, computed, effect, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageVisit } from '#core/open-page';
import { type PersonFound, shownMasters } from '#protocol/audiences/user-search';
import { AdminGrid } from '../admin-grid/admin-grid';
import type { GridColumn, LoadedRows } from '../admin-grid/grid-rows';
import { injectListExport } from '../sheets/list-export';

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
      @if (exportTitle()) {
        <button
          class="ant-btn bordered_btn"
          type="button"
          [disabled]="page()?.busy()"
          (click)="saveRows()"
        >
          {{ 'EXPORT' | translate }}
        </button>
      }
    </app-admin-grid>
  `,
  imports: [AdminGrid, TranslatePipe],
})
export class PeopleFound<Row extends PersonFound> {
  private readonly export = injectListExport();

  readonly page = input<PageVisit>();
  readonly rows = input.required<LoadedRows<Row>>();
  readonly rowKey = input<keyof Row & string>('Ref_User_ID');
  /** What the page shows beside code, name and masters. */
  readonly columns = input<readonly GridColumn<Row>[]>([]);
  /** What the workbook of these people is called, as a text key; "" for none. */
  readonly exportTitle = input('');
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

  /** Exports the ticked people and unticks them; exports all if none is ticked. */
  protected saveRows(): Promise<void> | undefined {
    return this.page()?.run('export', async () => {
      const all = this.rows().value();
      const chosen = all.filter((row) => this.ticked().has(String(row[this.rowKey()])));
      const rows = (chosen.length ? chosen : all).toSorted(
        (one, other) => Number(one.Ref_User_ID) - Number(other.Ref_User_ID),
      );
      await this.export(this.exportTitle(), rows, this.allColumns());
      this.untick();
    });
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
