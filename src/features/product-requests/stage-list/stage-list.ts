import {
  booleanAttribute,
  Component,
  computed,
  input,
  model,
  output,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { kept } from '#core/kept';
import type { PageVisit } from '#core/open-page';
import type { Progress } from '#data/courses/status';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { firstLook, type GridColumn, type LoadedRows } from '#ui/admin-grid/grid-rows';
import { Mark } from '#ui/progress/progress';
import { type TabLook, Tabs } from '#ui/tabs/tabs';
import { toggled } from './toggled';

/** A box with the number of requests in a stage. It filters the list. */
export interface StageBox {
  readonly stage: number;
  /** Its text key. */
  readonly text: string;
  readonly count: number;
  readonly mark?: Progress;
}

/**
 * A list of requests with boxes for their stages, and maybe tabs. Content inside stands above the
 * rows.
 */
@Component({
  selector: 'app-stage-list',
  templateUrl: './stage-list.html',
  styleUrl: './stage-list.css',
  imports: [AdminGrid, Mark, Tabs, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class StageList<Row extends object> {
  readonly page = input.required<PageVisit>();
  readonly rows = input.required<LoadedRows<Row>>();
  readonly rowKey = input.required<keyof Row & string>();
  readonly columns = input.required<readonly GridColumn<Row>[]>();
  readonly commands = input<readonly RowCommand<Row>[]>([]);
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');
  readonly boxes = input<readonly StageBox[]>([]);
  /** The stage of a row. Lists with boxes need it. */
  readonly stageOf = input<(row: Row) => number>(() => 0);
  /** Whether all rows show if all boxes are ticked, also those of other stages. */
  readonly allShowOthers = input(false, { transform: booleanAttribute });
  /** The stages whose boxes are ticked. */
  readonly ticked = model<ReadonlySet<number>>(new Set());
  /** Further stages that show, from another filter. */
  readonly also = input<ReadonlySet<number>>(new Set());
  readonly tabs = input<readonly TabLook[]>([]);
  readonly tab = model('');
  /** Whether there are filters outside the list to clear. */
  readonly canClear = input(false);
  /** Called when the user has changed the ticks. */
  readonly narrowed = output();
  /** Called when the filters were cleared. Those in `also` should be, too. */
  readonly cleared = output();
  /** Called when a row was opened that has no page. */
  readonly opened = output<Row>();

  protected readonly look = kept('list', firstLook);
  private readonly found = computed(() => {
    const rows = this.rows().value();
    const chosen = new Set([...this.ticked(), ...this.also()]);
    const isAll = this.allShowOthers() && this.boxes().every(({ stage }) => chosen.has(stage));
    return !chosen.size || isAll ? rows : rows.filter((row) => chosen.has(this.stageOf()(row)));
  });
  protected readonly shown = computed(() => ({ ...this.rows(), value: this.found }));
  protected readonly isNarrowed = computed(() => this.ticked().size + this.also().size > 0);

  protected toggle(stage: number): void {
    this.ticked.update((all) => toggled(all, stage));
    this.narrowed.emit();
  }

  protected resetFilters(): void {
    this.ticked.set(new Set());
    this.cleared.emit();
  }

  /** Shows another tab, with all its rows. */
  protected change({ key }: TabLook): void {
    this.ticked.set(new Set());
    this.tab.set(key);
  }
}
