/*
 * Checks how `caughtUp` joins a waiting attempt with the server's: `isIdle` decides on the place,
 * while status and score are each judged by themselves.
 */
import { caughtUp } from './caught-up';

const there = { LessonLocation: '8', SuspendData: 'answers up to 8' };
const here = { LessonLocation: '5', SuspendData: 'answers up to 5', IsSyn: '0' } as const;

it('keeps what was learned on the phone, and the server’s place where that was only opened', () => {
  expect(caughtUp({ ...here, isIdle: false }, there)).toMatchObject(here);
  expect(caughtUp({ ...here, isIdle: true }, there)).toMatchObject(there);
});

// The phone's status and score, the server's, then the pair to send. The text 'null' loses to a
// score of 9.
it.each([
  ['InProgress', '40', 'completed', '90', 'completed', '90'],
  ['passed', '95', 'incomplete', '90', 'passed', '95'],
  ['InProgress', undefined, '', undefined, 'InProgress', undefined],
  ['failed', 'null', 'passed', '9', 'passed', '9'],
])('lowers nothing: %s with %s on %s with %s', (LessonStatus, RawScore, status, score, ...best) => {
  const told = { ...there, LessonStatus: status, RawScore: score };
  const sent = caughtUp({ ...here, LessonStatus, RawScore }, told);
  expect([sent.LessonStatus, sent.RawScore]).toEqual(best);
});
