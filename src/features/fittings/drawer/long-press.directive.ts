/*
 * Turns touch and mouse events on its host into one report of a long press and a stream of
 * repeats. Starting and stopping share two timers and two signals, and every way to let go,
 * including the end of the element, leads through the same stop.
 */
import { DestroyRef, Directive, inject, output, signal } from '@angular/core';

/** Reports that an element is held for two seconds, and again and again until it is let go. */
@Directive({
  selector: '[long-press]',
  host: {
    '[class.press]': 'isPressed()',
    '[class.longpress]': 'isLongPressed()',
    '(touchstart)': 'start($event)',
    '(mousedown)': 'start($event)',
    '(touchend)': 'stop()',
    '(touchcancel)': 'stop()',
    '(mouseup)': 'stop()',
    '(mouseleave)': 'stop()',
  },
})
export class LongPressDirective {
  readonly onLongPress = output<Event>();
  readonly onLongPressing = output<Event>();

  protected readonly isPressed = signal(false);
  protected readonly isLongPressed = signal(false);
  private timer?: ReturnType<typeof setTimeout>;
  private repeater?: ReturnType<typeof setInterval>;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      // Without this, the repeater would go on after the element is gone.
      this.stop();
    });
  }

  protected start(event: Event): void {
    // Browsers may send a `mousedown` after a touch. A second start would otherwise overwrite the
    // handles of running timers, which could then no longer be cleared.
    this.stop();
    this.isPressed.set(true);
    this.timer = setTimeout(() => {
      this.isLongPressed.set(true);
      // The first repeat comes 50 ms after the long press, and each one carries the event that
      // began it.
      this.repeater = setInterval(() => {
        this.onLongPressing.emit(event);
      }, 50);
      this.onLongPress.emit(event);
    }, 2000);
  }

  protected stop(): void {
    clearTimeout(this.timer);
    clearInterval(this.repeater);
    this.isPressed.set(false);
    this.isLongPressed.set(false);
  }
}
