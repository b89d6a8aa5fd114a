/*
 * Draws 48 strokes around a circle, 7.5 degrees apart, and shares them out among the statuses in
 * proportion to `parts`. A stroke's status gives both its class and its length. Strokes and
 * percentage are computed from `parts`, so they change with it.
 */
import { Component, computed, input } from '@angular/core';
import type { Progress } from '#data/courses/status';

const reach: Record<Progress, number> = { done: 48, begun: 42, open: 37, missed: 48 };

/** The tally bent into a ring, for the parts of a whole. Its figure is what is done. */
@Component({
  selector: 'app-dial',
  template: `
    <svg viewBox="-50 -50 100 100" role="img" [attr.aria-label]="label()">
      @for (stroke of strokes(); track $index) {
        <line
          [class]="stroke"
          y1="-34"
          [attr.y2]="-reach[stroke]"
          [attr.transform]="'rotate(' + $index * 7.5 + ')'"
        />
      }
      <text text-anchor="middle" y="6">{{ percent() }}%</text>
    </svg>
  `,
  host: { class: 'dial' },
})
export class Dial {
  readonly parts = input.required<Partial<Record<Progress, number>>>();
  readonly label = input.required<string>();

  protected readonly reach = reach;
  /**
   * The 1 replaces an empty sum, so that no parts give 0% and not NaN.
   */
  private readonly whole = computed(
    () => Object.values(this.parts()).reduce((sum, part) => sum + part, 0) || 1,
  );
  protected readonly percent = computed(() =>
    Math.round((100 * (this.parts().done ?? 0)) / this.whole()),
  );
  protected readonly strokes = computed(() => {
    const things = (['done', 'begun', 'missed', 'open'] as const).flatMap((p) =>
      Array<Progress>(this.parts()[p] ?? 0).fill(p),
    );
    // Samples the list evenly: with 1 done and 2 open, strokes 0 to 15 are done and the rest open.
    // An empty list leaves every stroke open.
    return Array.from(
      { length: 48 },
      (_, i) => things[Math.floor((i * things.length) / 48)] ?? 'open',
    );
  });
}
