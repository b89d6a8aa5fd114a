/*
 * Shows one pending rating: stars to click, above the tally of those that others gave. Each item
 * passes through starRows into the panel, and a click on the stars goes through postRating to the
 * service, whose reply then replaces the tally. The template reads the stars and the error text
 * from the two signals, and the parent learns the outcome from rated or failed.
 */
import {
  Component,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { RatingService } from '#data/courses/rating.service';
import { saysNo } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import type { PendingRatingItem } from '#protocol/surveys/feedback';
import { NewRatingComponent } from '../rating/new-rating.component';
import { RatingStars } from '../rating/rating-stars';
import { feedbackKind, isMandatory } from './feedback-kinds';
import { starRows } from './star-rows';

/** Stars that somebody still has to give, beside those of others. */
@Component({
  selector: 'app-rating-item',
  template: `
    <strong>{{ item().moduleName }}</strong>
    {{ kindOf(item().moduleType).text | translate }}
    @if (isMandatory(item())) {
      · {{ 'MUST_BE_GIVEN' | translate }}
    }
    <div class="rating">
      <app-rating-stars
        [attr.aria-label]="item().moduleName"
        [given]="rating()"
        (gave)="postRating($event)"
      />
      <p class="late" role="alert">{{ fault() | translate }}</p>
      <app-new-rating-component [review]="false" />
    </div>
  `,
  imports: [NewRatingComponent, RatingStars, TranslatePipe],
})
export class RatingItem extends BaseComponent {
  private readonly panel = viewChild.required(NewRatingComponent);
  private readonly service = inject(RatingService);

  readonly item = input.required<PendingRatingItem>();
  /** Tells that the server has the stars. */
  readonly rated = output();
  /** Tells that stars can't be given now. */
  readonly failed = output();

  protected readonly kindOf = feedbackKind;
  protected readonly isMandatory = isMandatory;
  protected readonly rating = signal(0);
  protected readonly fault = signal('');

  constructor() {
    super();
    // Runs again for each new item. The call to the panel is untracked, so signals that it reads
    // don't make this effect run again.
    effect(() => {
      const rows = starRows(this.item());
      untracked(() => this.panel().showRating(0, rows, true));
    });
  }

  protected async postRating(stars: number): Promise<void> {
    const { moduleID = 0, moduleType } = this.item();
    const domainID = this._base._appSessionObject.text(enAppSession.domainID);
    this.rating.set(stars); // nobody gives them twice
    this.fault.set('');
    try {
      const reply = this.service.lpRating(domainID, moduleID, stars, moduleType);
      const rows = await firstValueFrom(reply);
      const said = rows[0]?.Response ?? '';
      // A reply without rows leaves an empty text, which lacks "success" and so counts as a
      // failure too. A text that has the word still fails if saysNo holds for it.
      if (saysNo(said) || !/success/i.test(said)) throw new Error('Not rated');
      this.panel().showRating(stars, rows, true);
      this.rated.emit();
    } catch (error) {
      // Takes back the stars that were set before the request. A refusal, a failed request and a
      // reply that completes without a value all end here.
      this.rating.set(0);
      this.fault.set('SOMETHING_WENT_WRONG');
      this._base._globalErrorHandler.logError(error, 'feedbackList', 'feedbacklist', 'postRating');
      this.failed.emit();
    }
  }
}
