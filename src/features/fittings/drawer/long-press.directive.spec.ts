/*
 * Holds an element under fake timers and lets go in each of the possible ways, to see that the
 * reports come on time and then end.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LongPressDirective } from './long-press.directive';

@Component({
  template: `<i
    long-press
    (onLongPress)="told.push('pressed')"
    (onLongPressing)="told.push('still')"
  ></i>`,
  imports: [LongPressDirective],
})
class Host {
  readonly told: string[] = [];
}

it.each(['touchend', 'touchcancel', 'mouseup', 'mouseleave', 'destroy'])(
  'tells of a long press until %s',
  (end) => {
    vi.useFakeTimers();
    const fixture = TestBed.createComponent(Host);
    fixture.detectChanges();
    const { told } = fixture.componentInstance;
    const element = (fixture.nativeElement as HTMLElement).querySelector('i');
    element?.dispatchEvent(new Event('touchstart'));
    vi.advanceTimersByTime(1999);
    expect(told).toEqual([]);
    // The clock is now at 2100 ms: the press was reported at 2000, and the repeats at 2050 and
    // 2100.
    vi.advanceTimersByTime(101);
    expect(told).toEqual(['pressed', 'still', 'still']);
    if (end === 'destroy') fixture.destroy();
    else element?.dispatchEvent(new Event(end));
    // A repeater that was still running would add 100 reports in this time.
    vi.advanceTimersByTime(5000);
    expect(told).toHaveLength(3);
  },
);
