import { TestBed } from '@angular/core/testing';
import { warnsOfLoss } from './warns-of-loss';

/** Tests share one page and one clock: what one leaves there would change what others see. */
afterEach(() => {
  vi.useRealTimers();
  TestBed.resetTestingModule();
  expect(warnsOfLoss(), 'something still asks before the page is left').toBe(false);
});
