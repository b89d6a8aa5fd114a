import { Component, input, linkedSignal, output } from '@angular/core';
import { percentAt } from './task-record';

/** A slider for a task's progress, in quarters. It reports a value only when it is let go. */
@Component({
  selector: 'app-percent-slider',
  template: `
    <input
      type="range"
      min="0"
      max="4"
      step="1"
      #slider
      [attr.aria-label]="label()"
      [attr.aria-valuetext]="percentAt(shown()) + ' %'"
      [value]="shown()"
      (input)="shown.set(+slider.value)"
      (change)="moved.emit(+slider.value)"
    />
    <ol aria-hidden="true">
      @for (position of positions; track position) {
        <li [class.here]="position === shown()">{{ percentAt(position) }}</li>
      }
    </ol>
  `,
  styleUrl: './percent-slider.css',
})
export class PercentSlider {
  readonly label = input.required<string>();
  /** The progress in quarters, from 0 to 4. */
  readonly position = input.required<number>();
  readonly moved = output<number>();

  protected readonly shown = linkedSignal(this.position);
  protected readonly positions = [0, 1, 2, 3, 4];
  protected readonly percentAt = percentAt;
}
