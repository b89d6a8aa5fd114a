/*
 * Passes the rating rows of a path to a rating panel, and hides the section while no row holds a
 * rating other than zero. The panel takes its data through a method call instead of an input, so
 * an effect repeats that call when the rows change.
 */
import { Component, computed, effect, input, untracked, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RatingRow } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';
import { NewRatingComponent } from '#ui/rating/new-rating.component';

/** The average rating of a path, and the number of learners who gave one. */
@Component({
  selector: 'app-path-rating',
  template: `
    <section class="rating" [hidden]="!isRated()">
      <h2>{{ 'RATING' | translate }}</h2>
      <app-new-rating-component [review]="false" />
    </section>
  `,
  styles: `
    @layer page {
      section {
        margin-block-start: var(--s5);
      }
    }
  `,
  imports: [NewRatingComponent, TranslatePipe],
})
export class PathRating {
  readonly rows = input<readonly RatingRow[] | null>();
  protected readonly isRated = computed(() => this.rows()?.some((row) => numberOf(row.Rating)));
  /**
   * The template hides the section but keeps it in the page, so this required query finds the
   * panel even for an unrated path.
   */
  private readonly panel = viewChild.required(NewRatingComponent);

  constructor() {
    effect(() => {
      const rows = this.rows() ?? [];
      // Untracked, so that signals read inside the panel can't start this effect again.
      untracked(() => this.panel().showRating(0, rows, rows.length > 0));
    });
  }
}
