import type { ScormTableRow } from '#protocol/courses/device-records';
import { asTold, caughtUp, heard, movedFrom } from './caught-up';

const hour = 3_600_000;
const at = (place: string, more: Partial<ScormTableRow> = {}): ScormTableRow => ({
  LessonLocation: place,
  SuspendData: `answers up to ${place}`,
  ...more,
});

/** A run from page 1 to 5 that ended so many hours ago, and so long after the server was heard. */
function runOf(hoursAgo: number, hoursBefore: number): ScormTableRow {
  const learntAt = Date.now() - hoursAgo * hour;
  const begun = at('1', { toldAt: learntAt - hoursBefore * hour });
  return { ...begun, ...at('5'), ...movedFrom(begun, begun, learntAt), IsSyn: '0' };
}

it.each([
  ['the server is where the run began', runOf(9, 1), '1', '5'],
  ['the server has the run already', runOf(9, 1), '5', '5'],
  ['he went on at a desk after the run', runOf(9, 1), '8', '8'],
  ['he was at a desk before the run', runOf(1, 9), '8', '5'],
  ['he hasn’t begun there', runOf(9, 1), '', '5'],
  ['an older build has kept the run', at('5', { IsSyn: '0' }), '8', '5'],
  ['he has only looked at it on the phone', at('5', { isIdle: true }), '8', '8'],
])('sends the newer place when %s', (_, run, there, sent) => {
  const told = there ? at(there) : { LessonLocation: '', SuspendData: '' };
  expect(caughtUp(run, told)).toMatchObject(at(sent));
});

it.each([
  ['InProgress', '40', 'completed', '90', 'completed', '90'],
  ['passed', '95', 'incomplete', '90', 'passed', '95'],
  ['InProgress', undefined, '', undefined, 'InProgress', undefined],
  ['failed', 'null', 'passed', '9', 'passed', '9'],
])('lowers nothing: %s with %s on %s with %s', (LessonStatus, RawScore, status, score, ...best) => {
  const told = at('8', { LessonStatus: status, RawScore: score });
  const sent = caughtUp({ ...runOf(1, 9), LessonStatus, RawScore }, told);
  expect([sent.LessonStatus, sent.RawScore]).toEqual(best);
});

it('takes a place that it had heard of before it was used for an older one', () => {
  const start = Date.now();
  const goOn = (hours: number) => vi.setSystemTime(start + hours * hour);
  vi.useFakeTimers();
  const begun = asTold(at('1'), undefined);
  goOn(1);
  const latest = heard(begun, at('8'));
  const run = { ...latest, ...at('5'), ...movedFrom(begun, latest, start + 2 * hour) };
  goOn(12);
  expect(caughtUp(run, at('8'))).toMatchObject(at('5'));
  expect(caughtUp(run, at('9'))).toMatchObject(at('9'));
});
