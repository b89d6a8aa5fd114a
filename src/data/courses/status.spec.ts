/*
 * Checks how status words are read, each with equivalents counted and then without.
 */
import { readStatus } from './status';

// "Equivalent Completed" is the one row where the two results differ. "Incomplete Feedback" and
// "Not Passed" contain "complete" and "pass" but must stay unknown.
it.each([
  ['Completed', 'done', 'done'],
  ['COMPLETED', 'done', 'done'],
  ['Equivalent Completed', 'done', null],
  ['passed', 'done', 'done'],
  ['Attended', 'done', 'done'],
  ['Not Attended', 'missed', 'missed'],
  ['In Progress', 'begun', 'begun'],
  ['InProgress', 'begun', 'begun'],
  ['incomplete', 'begun', 'begun'],
  ['Incomplete Feedback', null, null],
  ['Fail', 'missed', 'missed'],
  ['NotStarted', 'open', 'open'],
  ['Not Passed', null, null],
  ['Archived', null, null],
  [undefined, null, null],
])('reads "%s"', (status, progress, withoutEquivalents) => {
  expect(readStatus(status).progress).toBe(progress);
  expect(readStatus(status, false).progress).toBe(withoutEquivalents);
});
