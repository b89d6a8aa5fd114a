import { TestBed } from '@angular/core/testing';
import { warnsOfLoss } from './warns-of-loss';

// jsdom waits for ever for a frame that it has asked of a test's false clock. These keep the real one.
const { clearTimeout, setTimeout } = globalThis;
globalThis.requestAnimationFrame = (draw) =>
  Number(setTimeout(() => 'document' in globalThis && draw(performance.now()), 16));
globalThis.cancelAnimationFrame = (frame) => clearTimeout(frame);

/** Tests share one page and one clock: what one leaves there would change what others see. */
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals(); // they would stay for the files after this one
  document.dispatchEvent(new Event('mouseup')); // while the mouse is pressed, no new fault shows
  TestBed.resetTestingModule();
  expect(warnsOfLoss(), 'something still asks before the page is left').toBe(false);
});

// "npm test" names the tests that have passed only at their second try.
afterEach(({ task }) => {
  if (task.result?.retryCount) process.stderr.write(`${task.name} (retry x1)\n`);
});
