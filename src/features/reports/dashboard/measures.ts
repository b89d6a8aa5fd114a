import { Component, computed, input, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AmountPipe } from '#ui/amount-pipe';
import { RatingStars } from '#ui/rating/rating-stars';
import type { Measure } from './statistics';

/** Figures of an organisation; where all organisations have them too, both stand side by side. */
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
  /** A single figure has nothing to be a part of. */
  protected readonly hasBars = computed(() => this.counts().length > 1);

  /**
   * A part of the largest count on the same side: an organisation is so small beside all of them
   * that its counts would vanish on a scale of theirs.
   */
  protected widthOf(side: 'global' | 'own', value: number): number {
    const largest = Math.max(...this.counts().map((measure) => measure[side] ?? 0));
    return largest > 0 ? (100 * Math.max(0, value)) / largest : 0;
  }

  protected starsOf(value: number): number {
    return Math.round(value);
  }
}
