import { Component, computed, input, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AmountPipe } from '#ui/amount-pipe';
import { RatingStars } from '#ui/rating/rating-stars';
import type { Measure } from './statistics';

/** An organisation's numbers as bars, beside those of all organisations if these are known. */
@Component({
  selector: 'app-measures',
  templateUrl: './measures.html',
  styleUrl: './measures.css',
  encapsulation: ViewEncapsulation.None,
  imports: [AmountPipe, RatingStars, TranslatePipe],
})
export class Measures {
  readonly measures = input.required<readonly Measure[]>();

  protected readonly sides = ['own', 'global'] as const;
  protected readonly isCompared = computed(() =>
    this.measures().some(({ global }) => global !== undefined),
  );

  private readonly counts = computed(() => this.measures().filter(({ isRating }) => !isRating));
  /** Whether the numbers have bars. A single one has nothing to be compared with. */
  protected readonly hasBars = computed(() => this.counts().length > 1);

  /**
   * The length of a bar, compared with the largest number on its side. On a common scale, a single
   * organisation's bars would be too short to see.
   */
  protected widthOf(side: 'global' | 'own', value: number): number {
    const largest = Math.max(...this.counts().map((measure) => measure[side] ?? 0));
    return largest > 0 ? (100 * Math.max(0, value)) / largest : 0;
  }

  protected starsOf(value: number): number {
    return Math.round(value);
  }
}
