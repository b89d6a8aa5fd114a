import { Component, computed, input, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RatingStars } from '#ui/rating/rating-stars';
import type { Measure } from './statistics';

/** Figures of an organisation; where all organisations have them too, both stand side by side. */
@Component({
  selector: 'app-measures',
  templateUrl: './measures.html',
  styleUrl: './measures.css',
  encapsulation: ViewEncapsulation.None,
  imports: [RatingStars, TranslatePipe],
})
export class Measures {
  readonly measures = input.required<readonly Measure[]>();

  protected readonly sides = ['own', 'global'] as const;
  protected readonly isCompared = computed(() =>
    this.measures().some(({ global }) => global !== undefined),
  );

  /** A part of the longer one of both bars. */
  protected widthOf({ global = 0, own = 0 }: Measure, value: number): number {
    return (100 * Math.max(0, value)) / (Math.max(own, global) || 1);
  }

  protected starsOf(value: number): number {
    return Math.round(value);
  }
}
