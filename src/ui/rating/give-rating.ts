import {
  Component,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { ModalService } from '#core/modal.service';
import type { RatingCounts } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';
import { NewRatingComponent } from './new-rating.component';
import { ratingRows } from './rating-rows';
import { RatingStars } from './rating-stars';

/** A course or document, as far as its stars are concerned. */
interface RatedThing {
  readonly id: number | string;
  /** The learner's own stars; 0 for none, undefined where the server doesn't tell. */
  readonly rating?: number | string;
  readonly avgRating?: number | string;
  readonly allRatings?: Partial<RatingCounts> | readonly RatingCounts[] | null;
}

/** The learner's stars for a thing, and what others gave. Everybody rates once. */
@Component({
  selector: 'app-give-rating',
  template: `
    <section class="rating">
      @let question = 'HOW_DO_YOU_RATE_IT' | translate;
      <h2>{{ question }}</h2>
      <app-rating-stars [attr.aria-label]="question" [given]="stars()" (gave)="rate($event)" />
      <app-new-rating-component [review]="false" />
    </section>
  `,
  imports: [NewRatingComponent, RatingStars, TranslatePipe],
})
export class GiveRating {
  private readonly alertService = inject(AlertService);
  private readonly modalService = inject(ModalService);
  private readonly panel = viewChild.required(NewRatingComponent);

  readonly thing = input.required<RatedThing>();
  /** The server's word for the kind of thing. */
  readonly kind = input.required<'ELEARN' | 'DOCUMENT' | 'LEARNINGPATH'>();
  /** Why the learner can't rate it yet. */
  readonly refusal = input('');
  /** Tells the stars that the server has taken. */
  readonly rated = output<number>();

  private shownID: number | string | undefined;
  /** Where the server doesn't tell them, those just given stay when the thing loads anew. */
  protected readonly stars = linkedSignal<RatedThing, number>({
    source: this.thing,
    computation: ({ id, rating }, previous) =>
      Number(rating ?? (previous?.source.id === id ? previous.value : 0)),
  });

  constructor() {
    effect(() => {
      const { allRatings, avgRating, id } = this.thing();
      const isCounted = ratingRows(allRatings, avgRating).some(({ Counts }) => numberOf(Counts));
      // What the server has just told stays where the thing itself doesn't.
      if (isCounted || id !== this.shownID) untracked(() => this.show());
    });
  }

  protected async rate(stars: number): Promise<void> {
    if (this.refusal()) {
      void this.modalService.error(this.refusal());
      return;
    }
    this.alertService.clearOf(this);
    this.stars.set(stars);
    if (await this.panel().getRating(this.kind(), this.thing().id, stars, 0)) {
      this.rated.emit(stars);
      return;
    }
    this.stars.set(0);
    this.show();
    this.alertService.failOf(this);
  }

  private show(): void {
    const { allRatings, avgRating, id, rating } = this.thing();
    this.shownID = id;
    this.panel().showRating(Number(rating ?? 0), ratingRows(allRatings, avgRating), true);
  }
}
