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
import type { PageVisit } from '#core/open-page';
import type { Progress } from '#data/courses/status';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn, LoadedRows, Order } from '#ui/admin-grid/grid-rows';
import { Mark } from '#ui/progress/progress';
import { type TabLook, Tabs } from '#ui/tabs/tabs';
import { toggled } from './toggled';

/** A box that counts the rows of a stage, and narrows the list to them. */
export interface StageBox {
  readonly stage: number;
  /** Its text key. */
  readonly text: string;
  readonly count: number;
  readonly mark?: Progress;
}

/** Requests with boxes for their stages, and perhaps tabs. What stands inside is between these and the rows. */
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
  readonly sortedBy = input<Order>();
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');
  readonly boxes = input<readonly StageBox[]>([]);
  /** Needed for boxes. */
  readonly stageOf = input<(row: Row) => number>(() => 0);
  /** Whether all boxes say no more than none, so that rows of other stages show too. */
  readonly allShowOthers = input(false, { transform: booleanAttribute });
  /** The stages whose boxes are ticked. */
  readonly ticked = model<ReadonlySet<number>>(new Set());
  /** Stages that another filter has chosen besides. */
  readonly also = input<ReadonlySet<number>>(new Set());
  readonly tabs = input<readonly TabLook[]>([]);
  readonly tab = model('');
  /** Whether there is more to clear than what narrows the list. */
  readonly canClear = input(false);
  /** Somebody has ticked a box, or taken its tick. */
  readonly narrowed = output();
  /** All boxes have lost their ticks; what `also` holds should go with them. */
  readonly cleared = output();
  /** A row was opened whose column leads to no page. */
  readonly opened = output<Row>();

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

  /** Another tab shows all its rows. */
  protected change({ key }: TabLook): void {
    this.ticked.set(new Set());
    this.tab.set(key);
  }
}
