import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * Shows one item at a time, and changes it by itself. It pauses under the pointer and the focus,
 * and stops when the user has chosen an item.
 */
@Component({
  selector: 'app-slider',
  template: `
    @if (items()[current()]; as item) {
      <div class="slide" [attr.aria-live]="isResting() ? 'polite' : 'off'">
        <ng-container *ngTemplateOutlet="slide(); context: { $implicit: item }" />
      </div>
    }
    @if (items().length > 1) {
      <div class="dots" role="group" [attr.aria-label]="'SLIDES' | translate">
        @for (item of items(); track $index) {
          <button
            type="button"
            [attr.aria-label]="'SLIDE' | translate: { number: $index + 1 }"
            [attr.aria-current]="$index === current() || null"
            (click)="choose($index)"
          ></button>
        }
      </div>
    }
    <ng-content />
  `,
  imports: [NgTemplateOutlet, TranslatePipe],
  host: {
    '(mouseenter)': 'isPointedAt.set(true)',
    '(mouseleave)': 'isPointedAt.set(false)',
    '(focusin)': 'hasFocus.set(true)',
    '(focusout)': 'hasFocus.set(false)',
    '(keydown.arrowright)': 'turnTo("right")',
    '(keydown.arrowleft)': 'turnTo("left")',
  },
})
export class Slider {
  readonly items = input.required<readonly unknown[]>();
  /** Milliseconds until the next item; 0 to stay. */
  readonly delay = input(0);
  readonly shown = output<number>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly slide = contentChild.required(TemplateRef);
  protected readonly current = linkedSignal({ source: this.items, computation: () => 0 });
  protected readonly isPointedAt = signal(false);
  protected readonly hasFocus = signal(false);
  protected readonly isResting = computed(() => this.isPointedAt() || this.hasFocus());
  private readonly isChosen = signal(false);
  private readonly isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;

  constructor() {
    effect((onCleanup) => {
      const delay = this.delay();
      const isStill = this.isResting() || this.isChosen() || this.isCalm;
      if (!delay || isStill || this.items().length < 2) return;
      const turn = () => {
        if (!this.isChosen()) this.turn(1); // the time may end right after a click
      };
      const timer = setInterval(turn, delay);
      onCleanup(() => clearInterval(timer));
    });
  }

  /**
   * Shows the next item, or the one before. In languages from right to left, the next one is on the
   * left.
   */
  protected turnTo(side: 'left' | 'right'): void {
    const next = getComputedStyle(this.host).direction === 'rtl' ? 'left' : 'right';
    this.isChosen.set(true);
    this.turn(side === next ? 1 : -1);
  }

  protected choose(index: number): void {
    this.isChosen.set(true);
    this.show(index);
  }

  protected turn(by: number): void {
    const count = this.items().length;
    if (count) this.show((this.current() + by + count) % count);
  }

  protected show(index: number): void {
    this.current.set(index);
    this.shown.emit(index);
  }
}
