/*
 * Runs the tracking of playing courses on Node's own lock manager, which stands in for the
 * navigator's.
 */
import { endsOfPlaying, isPlaying, sayPlaying } from '#protocol/course-run/playing';

const threads = process.getBuiltinModule('node:worker_threads') as unknown as {
  readonly locks: LockManager;
};

it('takes a course for playing while a window says so, not while somebody else looks', async () => {
  const { locks } = threads;
  vi.stubGlobal('navigator', { locks });
  // Without a mode the lock is exclusive, and those don't count as playing.
  await locks.request('playing/7', async () => {
    expect(await isPlaying(7)).toBe(false);
  });
  const ends = [sayPlaying(7), sayPlaying(7)];
  expect(await Promise.all([isPlaying(7), isPlaying('7'), isPlaying(8)])).toEqual([
    true,
    true,
    false,
  ]);
  // Both shared holders have one name, so one promise comes.
  const [ended, ...others] = await endsOfPlaying();
  expect(others).toEqual([]);
  ends[0]?.();
  expect(await isPlaying(7)).toBe(true);
  ends[1]?.();
  await ended;
  expect(await isPlaying(7)).toBe(false);
});
