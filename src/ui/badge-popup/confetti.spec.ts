/*
 * Drives the confetti's state frame by frame without a canvas, and checks the surface sizes, the
 * order of the phases and what a second burst skips.
 */
import { burst, newConfetti, reset, step, turn } from './confetti';

function run(confetti: ReturnType<typeof newConfetti>, frames: number): void {
  for (let i = 0; i < frames; i++) {
    step(confetti);
    turn(confetti);
  }
}

// The limits are inclusive: 768 still gets 1000, while 800 falls under the next limit, 1024. Above
// that the 1500 × 900 of newConfetti() stays.
it.each([
  [400, 600, 700],
  [768, 1000, 700],
  [800, 1300, 700],
  [1280, 1500, 900],
])('draws in a window %d wide on %d × %d', (window, width, height) => {
  const confetti = newConfetti();
  burst(confetti, window);
  expect([confetti.width, confetti.height]).toEqual([width, height]);
});

it('lets all pieces land below the surface, and then begins anew', () => {
  const confetti = newConfetti();
  burst(confetti, 1280);
  run(confetti, 24);
  expect(confetti.phase).toBe('loader');
  run(confetti, 1);
  expect(confetti.phase).toBe('disc');
  run(confetti, 7);
  expect(confetti.phase).toBe('particles');

  const { particles } = confetti;
  run(confetti, 60);
  expect(particles.some(({ at }) => at[1] > 0 && at[1] < 900)).toBe(true);
  // With the 60 frames before, this makes 421, one more than the longest flight of 7 seconds
  // needs. The pieces end 64 below the height of 900, at 964.
  run(confetti, 7 * 60 - 59);

  expect(new Set(particles.map(({ at }) => Math.round(at[1])))).toEqual(new Set([964]));
  expect(confetti.particles).toHaveLength(450);
  expect(confetti).toMatchObject({ phase: 'loader' });
  expect(confetti.particles[0]?.time).toBe(0);
});

it('comes to the pieces of a second burst within two frames', () => {
  const confetti = newConfetti();
  burst(confetti, 1280);
  run(confetti, 100);

  // The loader and disc counters stay full, so each of these phases takes a single frame.
  reset(confetti);
  burst(confetti, 1280);
  run(confetti, 2);

  expect(confetti.phase).toBe('particles');
});
