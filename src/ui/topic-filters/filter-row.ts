/*
 * Shows one labelled control for each offered filter and keeps the answers together in one
 * `filters` object. The level gets a choice field with texts translated here, the others a plain
 * select filled from `choices`. Either control reports to `choose`, which puts a new object into
 * the model, so that whoever binds it sees the change.
 */
import { Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import {
  type Filter,
  type Level,
  levelTexts,
  type ListFilters,
} from '#data/topic-lists/list-filters';
import { ChoiceField } from '../choice-field/choice-field';

const newest = 'NEWEST_FIRST';
/**
 * Pairs of the value kept in `filters` and the text key shown for it. Options are tracked and
 * selected by the value, so it has to be unique within its filter.
 */
const choices: Readonly<Record<Filter, readonly (readonly [string, string])[]>> = {
  level: Object.entries(levelTexts),
  availability: [
    ['all', 'AVAILABLE_AND_EXPIRED'],
    ['available', 'AVAILABLE'],
    ['expired', 'EXPIRED'],
  ],
  duty: [
    ['all', 'MANDATORY_AND_OPTIONAL'],
    ['mandatory', 'MANDATORY'],
    ['optional', 'OPTIONAL'],
  ],
  sort: [
    ['ALHABETIC', 'SORTED_BY_NAME'],
    ['LATESTADDEDCOURSE', newest],
  ],
};

/** Several rows may be in the document: a list stays there, hidden, below the next one. */
let count = 0;

/** Narrows and sorts a learner's list, and the topics that lead to it. */
@Component({
  selector: 'app-course-filters',
  template: `
    <div class="filter-row moreFilters">
      @for (filter of offered(); track filter) {
        <label class="unseen" [for]="id + filter" [id]="id + filter + '-label'">{{
          labels[filter] | translate
        }}</label>
        @if (filter === 'level') {
          <app-choice-field
            [all]="'ALL_LEVELS' | translate"
            [id]="id + filter"
            [list]="levels()"
            [none]="'ANY_LEVEL' | translate"
            [value]="filters().level"
            (valueChange)="choose(filter, $event)"
          />
        } @else {
          <select
            #choice
            class="ant-input"
            [class]="filter === 'sort' ? 'at-end desktop_sort_by' : ''"
            [id]="id + filter"
            (change)="choose(filter, choice.value)"
          >
            @for (one of choices[filter]; track one[0]) {
              <option [selected]="one[0] === filters()[filter]" [value]="one[0]">
                {{ nameOf(one[1]) | translate }}
              </option>
            }
          </select>
        }
      }
    </div>
  `,
  imports: [ChoiceField, TranslatePipe],
})
export class FilterRow {
  readonly offered = input.required<readonly Filter[]>();
  readonly filters = model.required<ListFilters>();
  /** What the order by days is called, if not "newest first". */
  readonly byDay = input<string>();

  private readonly say = injectSay();
  /**
   * The number ties labels to their own controls: the first row's sort control is
   * "filters-1-sort", the second row's "filters-2-sort".
   */
  protected readonly id = `filters-${++count}-`;
  protected readonly choices = choices;
  protected readonly labels = {
    level: 'LEVEL',
    availability: 'AVAILABILITY',
    duty: 'DUTY',
    sort: 'SORT_ORDER',
  };

  protected readonly levels = computed(() =>
    choices.level.map(([id, key]) => ({ id: id as Level, text: this.say(key) })),
  );

  /**
   * Only the key of the order by days is ever replaced; without `byDay`, or with an empty one, it
   * stays too.
   */
  protected nameOf(key: string): string {
    return (key === newest && this.byDay()) || key;
  }

  /**
   * Copies the filters and replaces one, so the others keep their values.
   */
  protected choose(filter: Filter, value: string | readonly string[]): void {
    this.filters.update((filters) => ({ ...filters, [filter]: value }));
  }
}
