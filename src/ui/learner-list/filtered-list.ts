import { Component, computed, input, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import type { Filter, ListFilters, StatusCounts } from '#data/topic-lists/list-filters';
import { EmptyState } from '../empty-state/empty-state';
import { FailedLine } from '../load-failed/failed-line';
import { LoadFailed } from '../load-failed/load-failed';
import { StatusFilter, usualStatuses } from '../status-filter/status-filter';
import { FilterRow } from '../topic-filters/filter-row';
import { type LearnerItem, LearnerList } from './learner-list';

/** What a list calls its things. */
export interface ListWords {
  /** All of them, beside their number. */
  readonly all: string;
  /** Why it is empty: none fits the filters, or there are none; with a sentence on it. */
  readonly noneFits: readonly [title: string, text?: string];
  readonly none: readonly [title: string, text?: string];
  /** What the order by days is called; "newest first" unless given. */
  readonly byDay?: string;
}

/** Things to learn, with their counts and filters. */
@Component({
  selector: 'app-filtered-list',
  template: `
    @if (loaded().error() && !items()) {
      <app-load-failed [of]="loaded()" />
    } @else {
      @if (loaded().error()) {
        <app-failed-line [of]="loaded()" />
      }
      @if (counts(); as counts) {
        <app-status-filter
          [label]="words().all"
          [statuses]="statuses()"
          [counts]="items() && counts"
          [chosen]="filters().status"
          (chosenChange)="filters.set({ ...filters(), status: $event })"
        />
      }
      <ng-content />
      <app-course-filters [byDay]="words().byDay" [offered]="offered()" [(filters)]="filters" />
      <span class="unseen" role="status">
        @if (hasChosen() && items(); as found) {
          {{ 'FOUND_COUNT' | translate: { count: found.length } }}
        }
      </span>
      <app-learner-list
        [choice]="filters()"
        [items]="items() ?? []"
        [loading]="!items()"
        (opened)="opened.emit($event)"
        (acted)="acted.emit($event)"
      />
      @if (items()?.length === 0) {
        <app-empty-state
          class="norecord"
          [title]="reason()[0]"
          [text]="reason()[1] ?? ''"
          [button]="isNarrowed() ? 'CLEAR_FILTERS' : ''"
          (act)="cleared.emit()"
        />
      }
    }
  `,
  styles: ':host { display: contents; }',
  imports: [
    EmptyState,
    FailedLine,
    FilterRow,
    LearnerList,
    LoadFailed,
    StatusFilter,
    TranslatePipe,
  ],
})
export class FilteredList {
  readonly loaded = input.required<Loaded<unknown>>();
  /** The things to learn; undefined until they are known. */
  readonly items = input.required<readonly LearnerItem[] | undefined>();
  readonly words = input.required<ListWords>();
  readonly offered = input.required<readonly Filter[]>();
  /** How many stand where; undefined where the status doesn't matter. */
  readonly counts = input<StatusCounts>();
  readonly statuses = input(usualStatuses);
  /** Whether there would be more without the filters. */
  readonly isNarrowed = input.required<boolean>();
  readonly filters = model.required<ListFilters>();
  readonly opened = output<LearnerItem>();
  readonly acted = output<LearnerItem>();
  /** Tells the page to take all filters away. */
  readonly cleared = output();

  /** Whether the user has chosen a filter: then a screen reader tells how much is left. */
  protected readonly hasChosen = signal(false);
  protected readonly reason = computed(() =>
    this.isNarrowed() ? this.words().noneFits : this.words().none,
  );

  constructor() {
    this.filters.subscribe(() => this.hasChosen.set(true));
  }
}
