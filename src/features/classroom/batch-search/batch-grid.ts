import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  model,
  type Signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable, tap } from 'rxjs';
import { kept } from '#core/kept';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay, type Say } from '#core/say';
import type { Segment } from '#core/target-address';
import { renewShown, whenBack } from '#core/when-back';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import { yearFirst } from '#protocol/dates';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import {
  columnsOf,
  firstLook,
  type GridColumn,
  type GridLook,
  type LoadedRows,
} from '#ui/admin-grid/grid-rows';
import { firstNames } from '#ui/list-page/names-in';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { memberTitle } from '#ui/report-grid/report-columns';
import { injectWayTo } from '#ui/way-to';

export interface BatchSearch {
  readonly ask: () => Observable<readonly TrainingBatchSearchRow[] | null>;
  /** Returns whether to scroll to the list when its rows have arrived. */
  readonly scrolls?: () => boolean;
  /** Whether a search resets the size of the pages, and an empty reply leaves the rows. */
  readonly isPicking?: boolean;
}

export type TickedBatches = ReadonlyMap<string, TrainingBatchSearchRow>;

const known = new Set(['TrainingBatchID', 'BatchID', 'CategoryName', 'batchTiming']);

/** How many of the server's further columns show at first. */
const firstColumns = 3;

/**
 * The list of found batches. Ticks stay after another search, and ticked batches that it hasn't
 * found are named. Actions on the ticked ones stand inside.
 */
@Component({
  selector: 'app-batch-grid',
  templateUrl: './batch-grid.html',
  styleUrl: './batch-grid.css',
  imports: [AdminGrid, LoadFailed, TranslatePipe],
  host: { id: 'tmslistgrid' },
})
export class BatchGrid {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly leadTo = injectWayTo();
  private readonly say = injectSay();

  readonly page = input.required<PageVisit>();
  /** The search. A new one replaces the rows when it has found some. */
  readonly search = input<BatchSearch>();
  readonly commands = input<readonly RowCommand<TrainingBatchSearchRow>[]>([]);
  /** Returns the address of a batch's page; undefined if batches don't open. */
  readonly opens = input<(row: TrainingBatchSearchRow) => readonly Segment[]>();
  readonly ticked = model<TickedBatches>(new Map());

  /** The search whose rows show. */
  private answered?: BatchSearch;
  private readonly grid = viewChild<AdminGrid<TrainingBatchSearchRow>>(AdminGrid);
  protected readonly found = load<readonly TrainingBatchSearchRow[]>(
    ['Search Classroom Training', 'TrainingListComponent', 'getTrainingBatchList'],
    () => {
      const search = this.search();
      return search?.ask().pipe(
        tap((rows) => {
          const isNew = (rows ?? !search.isPicking) && search !== this.answered;
          if (isNew && search.scrolls?.()) this.scroll();
        }),
        tap((rows) => {
          if (rows && search === this.answered) this.dropGone(rows);
          this.answered = search;
        }),
        map((rows) => (rows ?? (search.isPicking && untracked(this.latest))) || []),
      );
    },
    [],
  );
  protected readonly latest: Signal<readonly TrainingBatchSearchRow[] | undefined> = lastValue(
    this.found,
  );
  /** The rows. Earlier ones stay with their ticks until others arrive. */
  protected readonly rows: LoadedRows<TrainingBatchSearchRow> = {
    value: computed(() => this.latest() ?? []),
    status: computed(() => (this.latest() ? 'ready' : this.found.status())),
    error: computed(() => (this.latest() ? undefined : this.found.error())),
    isLoading: this.found.isLoading,
    reload: () => this.found.reload(),
  };
  /** What was on view before a batch was opened. */
  private readonly lastLook = kept('list', firstLook);
  protected readonly look = linkedSignal<BatchSearch | undefined, GridLook>({
    source: this.search,
    computation: (search, before) => {
      if (!before) return untracked(this.lastLook);
      const look = before.value;
      return { ...look, size: search?.isPicking ? firstLook.size : look.size, page: 1 };
    },
  });
  protected readonly keys = computed(() => new Set(this.ticked().keys()));
  private readonly byKey = computed(
    () => new Map(this.rows.value().map((row) => [String(row.TrainingBatchID), row])),
  );
  /** The ticked batches that the last search hasn't found. */
  protected readonly absent = computed(() =>
    [...this.ticked()].filter(([key]) => !this.byKey().has(key)).map(([, row]) => row),
  );

  protected readonly columns = computed((): readonly GridColumn<TrainingBatchSearchRow>[] => {
    const opens = this.opens();
    const rows = this.rows.value();
    const others = columnsOf(rows).filter(
      ({ field }) => !known.has(field) && !rows.some((row) => isObject(row[field])),
    );
    return [
      { field: 'BatchID', title: 'BATCH_ID', text: nameOf, ...(opens && { opens }) },
      ...others.map(({ field }, i) => ({
        field,
        name: memberTitle(field, this.say),
        isSpare: i > 0,
        isHidden: i >= firstColumns,
      })),
      { field: 'CategoryName', title: 'CATEGORY', isSpare: true },
      {
        field: 'batchTiming',
        title: 'FIRST_DAY',
        value: ({ batchTiming }) => yearFirst(batchTiming?.[0]?.sessionStartDate),
      },
    ];
  });

  constructor() {
    effect(() => this.lastLook.set(this.look()));
    whenBack(() => renewShown(this.found)); // others may have changed or deleted batches
  }

  /** Loads the present search again. */
  repeat(): void {
    this.found.reload();
  }

  untick(): void {
    this.ticked.set(new Map());
  }

  /**
   * The batches to export: the ticked ones, also those that don't show, or all if none is ticked.
   */
  chosen(): readonly TrainingBatchSearchRow[] {
    const ticked = [...this.ticked()].map(([key, row]) => this.byKey().get(key) ?? row);
    return ticked.length ? ticked : this.rows.value();
  }

  /** The rows in the order and with the columns that the user sees. */
  shown() {
    const grid = this.grid();
    return { rows: grid?.found() ?? [], columns: grid?.shown() ?? [] };
  }

  get allColumns(): readonly GridColumn<TrainingBatchSearchRow>[] {
    return this.columns();
  }

  protected readonly nameOf = nameOf;

  protected tick(keys: ReadonlySet<string>): void {
    const rows = [...keys].flatMap((key) => {
      const row = this.byKey().get(key) ?? this.ticked().get(key);
      return row ? [[key, row] as const] : [];
    });
    this.ticked.set(new Map(rows));
  }

  protected dropAbsent(): void {
    this.tick(new Set([...this.keys()].filter((key) => this.byKey().has(key))));
  }

  /**
   * Removes the ticks of batches that the same search doesn't find any more, since they were
   * deleted.
   */
  private dropGone(rows: readonly TrainingBatchSearchRow[]): void {
    const left = new Set(rows.map(({ TrainingBatchID }) => String(TrainingBatchID)));
    this.tick(new Set([...this.keys()].filter((key) => left.has(key) || !this.byKey().has(key))));
  }

  private scroll(): void {
    this.leadTo(() => this.host);
  }
}

export function nameOf({ BatchID, TrainingBatchID }: TrainingBatchSearchRow): string {
  return String(BatchID || TrainingBatchID);
}

/** The names of the first batches, and the number of the others. */
export function namesOf(rows: readonly TrainingBatchSearchRow[], say: Say): string {
  return firstNames(rows, nameOf, say, 5);
}

const isObject = (value: unknown) => typeof value === 'object' && value !== null;
