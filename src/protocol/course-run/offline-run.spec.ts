/*
 * Checks what a finished run leaves for the attempt, the learner's list, the status and the
 * history, and how scores and times are reckoned. `finish` builds a run from the few fields that a
 * test cares about and passes a fixed end, so dates can be compared as text.
 */
import {
  bestScore,
  finishAttempt,
  type ItemProgress,
  type OfflineRun,
  olderRunWords,
  runWords,
  totalTime,
} from '#protocol/course-run/offline-run';
import type { ScormTableRow } from '#protocol/courses/device-records';

const end = new Date('2024-07-04T09:05:00Z');
const now = '07/04/2024 09:05';

/**
 * The highest number in the history is 4, so the new row gets 5. No status row is given: a date of
 * completion can come only from the item or from `end`.
 */
function finish(
  item: ItemProgress,
  set: Record<string, string>,
  { row = {}, words = runWords }: { row?: ScormTableRow; words?: OfflineRun['words'] } = {},
) {
  const ids = { courseID: 7, userID: 3, domainID: 1 };
  const run = { ...ids, isStep: false, startedAt: now, words, row, set };
  return finishAttempt(run, { item, lastNumber: 4 }, end);
}

const first = '01/02/2024';

// A course that was done keeps its status and first date whatever follows; one that gets done now
// takes the date of this end. The history holds the package's own word instead.
it.each([
  ['Completed', 'failed', 'Completed', 'Passed', first],
  ['PASSED', 'incomplete', 'Completed', 'Completed', first],
  ['InProgress', 'Passed', 'Completed', 'Passed', now],
  ['NotStarted', 'completed', 'Completed', 'Completed', now],
  ['InProgress', 'FAILED', 'InProgress', 'Failed', ''],
  ['NotStarted', 'browsed', 'InProgress', 'InProgress', ''],
])('%s, then %s: the course is %s and the word is %s', (before, lesson, course, word, day) => {
  const completed = before === 'InProgress' || before === 'NotStarted' ? '' : first;
  const { history, item, status } = finish(
    { status: before, completed },
    { 'cmi.core.lesson_status': lesson },
  );
  expect([item.status, status.Course_Status]).toEqual([course, word]);
  expect(status.CourseCompletion_Date).toBe(day);
  expect(history).toMatchObject({ Ref_UserCSDetails_ID: 5, Course_Status: lesson, RawScore: '-' });
});

// Scores compare as numbers: as text, "9" would beat "10". A lower score still counts as an
// attempt, "-" attempts count as 0, and the score "null" is none, so nothing is counted.
it.each([
  [{ score: '80', attempts: 2 }, '100', { score: '100', attempts: 3 }],
  [{ score: '80', attempts: '-' }, '75', { score: '80', attempts: 1 }],
  [{ score: '9' }, '10', { score: '10', attempts: 1 }],
  [{ score: '-' }, '0', { score: '0', attempts: 1 }],
  [{ score: '80', attempts: 2 }, 'null', { score: '80', attempts: 2, assessmentStatus: '-' }],
])('keeps the best score: %o, then %s', (before, raw, after) => {
  expect(finish(before, { 'cmi.core.score.raw': raw }).item).toMatchObject(after);
});

// The half hour in the row is from an earlier session; only a session time that this run sets is
// added.
it('adds no time and changes no place when a package sets nothing', () => {
  const row = { SessionTime: '00:30:00', TotalTime: '01:00:00', SuspendData: 'page 7' };
  expect(finish({}, {}, { row, words: olderRunWords })).toMatchObject({
    row: { TotalTime: '01:00:00', SuspendData: 'page 7', LessonStatus: 'incomplete', IsSyn: '0' },
    item: { status: 'Inprogress' },
  });
});

// Fractions are added first and dropped from the sum: 40.50 and 30.70 seconds make 71.2, so 11
// remain after the minute. "2" is two hours, and "null" counts as 0.
it.each([
  ['00:59:50', '00:00:15.5', '01:00:05'],
  ['01:50:40.50', '00:20:30.70', '02:11:11'],
  ['2', '', '02:00:00'],
  ['null', '0100:00:00.10', '100:00:00'],
])('adds %s and %s', (total, session, sum) => expect(totalTime(total, session)).toBe(sum));

it.each([
  ['62,5', '87,5'],
  ['62,5', '90'],
  [62, '62,5'],
])('counts %s as less than %s, with or without a decimal comma', (less, more) => {
  // Asked both ways round, so the better score must win whether it came before or now.
  expect([bestScore(less, more), bestScore(more, String(less))]).toEqual([more, more]);
});
