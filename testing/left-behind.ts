import { TestBed } from '@angular/core/testing';
import { warnsOfLoss } from './warns-of-loss';

// jsdom draws frames by its own clock: while a test sets a false one, none would ever come.
globalThis.requestAnimationFrame = (draw) => Number(setTimeout(() => draw(performance.now()), 16));
globalThis.cancelAnimationFrame = (frame) => clearTimeout(frame);

/** Tests share one page and one clock: what one leaves there would change what others see. */
afterEach(() => {
  vi.useRealTimers();
  TestBed.resetTestingModule();
  expect(warnsOfLoss(), 'something still asks before the page is left').toBe(false);
});
