/*
 * Joins or compares waiting records, made by `keep`, with replies of the server written by hand.
 * Entries outlive a case, so storage and the module's own memory are both emptied before each one.
 */
import { forgetEntries } from '#protocol/course-run/entries';
import { caughtUp, isAhead, isAway, markOf } from '#protocol/course-run/gone-on';
import { keep, reachedIn } from '#protocol/course-run/waiting-progress';

const owner = { domainID: '5', userCode: 'ana' };

beforeEach(() => {
  localStorage.clear();
  forgetEntries();
});

// `toBe` asks for the same object: `caughtUp` hands it back if the joined JSON equals the old
// text, so "95.00" mustn't become "95".
it('takes the same score as a number from the server for no news', () => {
  const obj = { 'cmi.core.lesson_status': 'incomplete', 'cmi.core.score.raw': '95.00' };
  const text = JSON.stringify({ assessmentAttempts: 1, obj });
  const { waiting } = keep({ kind: 'record', owner, of: 77, text, context: {}, known: [] });
  expect(caughtUp(waiting, { communicationid: 77, raw: 95 })).toBe(waiting);
});

it.each([
  ['lower score of a second try', 'has only the first', 1, '60'],
  ['better score from another device', 'has counted one more', 3, '90'],
])('sends the %s if the server %s', (_what, _why, assessmentAttempts, score) => {
  // The server's 90 equals `scoreBefore`. With 1 attempt against 2 it is this device's own earlier
  // score, and 60 stays; with 3 against 2 it came from elsewhere, and 90 wins.
  const text = JSON.stringify({ assessmentAttempts: 2, obj: { 'cmi.core.score.raw': '60' } });
  const news = { kind: 'record', owner, of: 78, text, context: {}, known: [] } as const;
  const { waiting } = keep({ ...news, scoreBefore: '90' });
  const joined = caughtUp(waiting, { communicationid: 78, raw: 90, assessmentAttempts });
  expect(reachedIn(joined.text)).toMatchObject({
    score,
    attempts: Math.max(2, assessmentAttempts),
  });
});

// Pages are compared trimmed, and decide alone if either side has one. Without pages, data count
// as the same place if the server's are the beginning of those here: "ab" begins with "a", but "a"
// not with "ab".
it.each([
  ['at another page', ['3', 'a'], ['4', 'a'], true],
  ['at the same page, written otherwise', ['3', 'a'], ['3 ', 'b'], false],
  ['further in a course without pages', ['', 'a'], ['', 'ab'], true],
  ['where he was, by data that the server has cut', ['', 'ab'], ['', 'a'], false],
])('sees whether a learner has gone on: %s', (_, here, there, isThere) => {
  const [lesson_location, suspend_data] = there;
  const values = { 'cmi.core.lesson_location': here[0] ?? '', 'cmi.suspend_data': here[1] ?? '' };
  expect(isAway({ lesson_location, suspend_data }, values)).toBe(isThere);
});

it.each([
  ['refused it and has the page before', '2', '', true],
  ['refused it and lacks the completion', '3', '', true],
  ['refused it once, but has all of it now', '3', 'passed', false],
  ['refused it, and has a page from another device now', '4', '', false],
  ['refused it, and was reset', '', '', false],
  ['refused nothing: an administrator has changed it', '2', '', false, 0],
])('knows what a server lacks that has %s', (_, page, lesson_status, isSo, refusals = 1) => {
  // The server can have page 2 (in `known`) or 3 (the record's own) from here. Page 4 has a
  // foreign mark and an empty place has none, so neither counts as lacking something.
  const obj = { 'cmi.core.lesson_location': '3', 'cmi.core.lesson_status': 'passed' };
  const known = [markOf({ lesson_location: '2' })];
  const news = { kind: 'record', owner, of: 79, text: JSON.stringify({ obj }), known } as const;
  const waiting = { ...keep({ ...news, context: {} }).waiting, refusals };
  expect(isAhead(waiting, { lesson_location: page, lesson_status })).toBe(isSo);
});
