import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonService } from '#core/common.service';
import { NavigationService } from '#core/navigation.service';
import { PageLink } from '#ui/page-link';

/**
 * For how many trainings people are chosen, and the way back to their search. After a reload there
 * are none; then what stands inside doesn't show.
 */
@Component({
  selector: 'app-chosen-batches',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ heading() | translate }}</h1>
        @if (count) {
          <p>{{ 'BATCHES_CHOSEN' | translate: { count } }}</p>
        }
      </div>
      <a [appLink]="search">{{ 'BACK_TO_SEARCH' | translate }}</a>
    </div>
    @if (count) {
      <ng-content />
    } @else {
      <p class="instead">{{ 'PLEASESELECTTRAINNGBATCH' | translate }}</p>
    }
  `,
  imports: [PageLink, TranslatePipe],
})
export class ChosenBatches {
  readonly heading = input.required<string>();

  protected readonly count = inject(CommonService).getAssignBatchIds().split(',').filter(Boolean)
    .length;
  protected readonly search = inject(NavigationService).addressOf(['searchtraining']);
}
