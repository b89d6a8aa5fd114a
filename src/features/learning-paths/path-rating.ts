import { Component, effect, input, untracked, viewChild } from '@angular/core';
import type { RatingRow } from '#protocol/courses/paths';
import { NewRatingComponent } from '#ui/rating/new-rating.component';

/** The average rating of a path, and the number of learners who gave one. */
@Component({
  selector: 'app-path-rating',
  template: '<app-new-rating-component [review]="false" />',
  imports: [NewRatingComponent],
})
export class PathRating {
  readonly rows = input<readonly RatingRow[] | null>();
  private readonly panel = viewChild.required(NewRatingComponent);

  constructor() {
    effect(() => {
      const rows = this.rows() ?? [];
      untracked(() => this.panel().showRating(0, rows, rows.length > 0));
    });
  }
}
