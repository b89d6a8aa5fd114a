/*
 * Shows a course's stars and sends the learner's own rating through the rating panel. An effect
 * fills the panel whenever the course changes. A rating shows at once and is taken back if the
 * panel reports failure; on success the parent hears of it through `rated`.
 */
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
import type { CourseRecord, RatingRow } from '#protocol/courses/paths';
import { NewRatingComponent } from '#ui/rating/new-rating.component';
import { RatingStars } from '#ui/rating/rating-stars';

/** The learner's stars for a course, and what others gave. Everybody rates once. */
@Component({
  selector: 'app-course-rating',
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
export class CourseRating {
  private readonly alertService = inject(AlertService);
  private readonly panel = viewChild.required(NewRatingComponent);

  readonly course = input.required<CourseRecord>();
  /** The server has the stars. */
  readonly rated = output();

  /**
   * Writable, so a new rating shows before the server answers; a new course resets it.
   */
  protected readonly stars = linkedSignal(() => this.course().rating ?? 0);

  constructor() {
    effect(() => {
      const course = this.course();
      // Signals that the panel reads must not rerun the effect, only a new course.
      untracked(() => this.show(course));
    });
  }

  protected async rate(stars: number): Promise<void> {
    // Kept from before the wait, since the input may change meanwhile.
    const course = this.course();
    this.stars.set(stars);
    if (await this.panel().getRating('ELEARN', course.id, stars, 0)) {
      this.rated.emit();
      return;
    }
    this.stars.set(0);
    this.show(course);
    this.alertService.error('SOMETHING_WENT_WRONG');
  }

  private show(course: CourseRecord): void {
    this.panel().showRating(course.rating ?? 0, ratingRows(course), true);
  }
}

function ratingRows({ allRatings = [], avgRating }: CourseRecord): RatingRow[] {
  // Takes a single object as well as a list, of which the first counts. An empty list gives 0 for
  // each star.
  const [counts] = [allRatings].flat();
  return ([5, 4, 3, 2, 1] as const).map((Rating) => ({
    Rating,
    Counts: counts?.[`rating_${Rating}`] ?? 0,
    AVGRating: avgRating,
  }));
}
