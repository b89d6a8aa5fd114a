import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonService } from '#core/common.service';
import { NavigationService } from '#core/navigation.service';
import { PageLink } from './page-link';

const kinds = {
  assessments: {
    ids: (handed: CommonService) => handed.getAssignAsess(),
    chosen: 'ASSESSMENTS_CHOSEN',
    none: 'PLEASESELECASSESSFORASSIGN',
    search: ['searchassess'],
    people: ['assess', 'searchuser'],
  },
  batches: {
    ids: (handed: CommonService) => handed.getAssignBatchIds(),
    chosen: 'BATCHES_CHOSEN',
    none: 'PLEASESELECTTRAINNGBATCH',
    search: ['searchtraining'],
    people: ['usersearch'],
  },
} as const;

/**
 * For how many assessments or trainings people are chosen, and the way back to their search. After a
 * reload there are none; then what stands inside doesn't show.
 */
@Component({
  selector: 'app-chosen-learning',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ heading() | translate }}</h1>
        @if (count()) {
          <p>{{ kind().chosen | translate: { count: count() } }}</p>
          @if (hasSearched()) {
            <p>
              <a [appLink]="people()">{{ 'OTHER_PEOPLE' | translate }}</a>
            </p>
          }
        }
      </div>
      <a [appLink]="search()">{{ 'BACK_TO_SEARCH' | translate }}</a>
    </div>
    @if (count()) {
      <ng-content />
    } @else {
      <p class="instead">{{ none() || kind().none | translate }}</p>
    }
  `,
  imports: [PageLink, TranslatePipe],
})
export class ChosenLearning {
  private readonly handed = inject(CommonService);
  private readonly navigation = inject(NavigationService);

  readonly heading = input.required<string>();
  readonly of = input.required<keyof typeof kinds>();
  /** What stands there without any; the kind's own text unless given. */
  readonly none = input('');

  /** Whether people have been looked for; then a link leads to that search, and the choice stays. */
  readonly hasSearched = input(false, { transform: booleanAttribute });

  protected readonly kind = computed(() => kinds[this.of()]);
  protected readonly count = computed(
    () => this.kind().ids(this.handed).split(',').filter(Boolean).length,
  );
  protected readonly search = computed(() => this.navigation.addressOf(this.kind().search));
  protected readonly people = computed(() => this.navigation.addressOf(this.kind().people));
}
