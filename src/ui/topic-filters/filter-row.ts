import { Component, computed, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { NzSelectModule } from 'ng-zorro-antd/select';
import { injectSay } from '#core/say';
import { type ListFilters, type Filter, type Level, levels } from '#data/topic-lists/list-filters';

const newest = 'NEWEST_FIRST';
const choices: Readonly<Record<Filter, readonly (readonly [string, string])[]>> = {
  level: [
    ['Beginner', 'LEVEL_BEGINNER'],
    ['Intermediate', 'LEVEL_INTERMEDIATE'],
    ['Advanced', 'LEVEL_ADVANCED'],
  ],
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

function levelKey(level: Level): string {
  return choices.level.find(([value]) => value === level)?.[1] ?? level;
}

/** Narrows and sorts a learner's list, and the topics that lead to it. */
@Component({
  selector: 'app-course-filters',
  template: `
    <div class="filter-row moreFilters">
      @for (filter of offered(); track filter) {
        <label class="unseen" [for]="id + filter">{{ labels[filter] | translate }}</label>
        <nz-select
          nzVariant="filled"
          [class]="filter === 'sort' ? 'at-end desktop_sort_by' : ''"
          [nzId]="id + filter"
          [nzMode]="filter === 'level' ? 'multiple' : 'default'"
          [nzMaxTagCount]="0"
          [nzMaxTagPlaceholder]="chosenLevels"
          [nzPlaceHolder]="'ANY_LEVEL' | translate"
          [ngModel]="filters()[filter]"
          (ngModelChange)="choose(filter, $event)"
        >
          @for (choice of choices[filter]; track choice[0]) {
            <nz-option [nzValue]="choice[0]" [nzLabel]="nameOf(choice[1]) | translate" />
          }
        </nz-select>
      }
      <ng-template #chosenLevels>{{ levelText() }}</ng-template>
    </div>
  `,
  imports: [FormsModule, NzSelectModule, TranslatePipe],
})
export class FilterRow {
  readonly offered = input.required<readonly Filter[]>();
  readonly filters = model.required<ListFilters>();
  /** What the order by days is called, if not "newest first". */
  readonly byDay = input<string>();

  private readonly say = injectSay();
  protected readonly id = `filters-${++count}-`;
  protected readonly choices = choices;
  protected readonly labels = {
    level: 'LEVEL',
    availability: 'AVAILABILITY',
    duty: 'DUTY',
    sort: 'SORT_ORDER',
  };

  protected readonly levelText = computed(() => {
    const { level } = this.filters();
    const names = level.length === levels.length ? ['ALL_LEVELS'] : level.map(levelKey);
    return names.map((name) => this.say(name)).join(', ');
  });

  protected nameOf(key: string): string {
    return (key === newest && this.byDay()) || key;
  }

  protected choose(filter: Filter, value: string | readonly string[]): void {
    this.filters.update((filters) => ({ ...filters, [filter]: value }));
  }
}
