/*
 * Pins down how server replies are judged, from bare texts to whole objects. `saysNo` hears only
 * words, `isRefused` adds the status, `checkTaken` throws on a refusal, and `given` tells data
 * from words that explain their absence. Expressions in these functions overlap, so a change for
 * one row can easily flip another.
 */
import { replyText } from '#protocol/reply-text';
import { checkTaken, given, isRefused, saysNo } from '#protocol/says-no';

// After a word of success, only the rest of the text counts: "Successfully added 3, 2 failed"
// leaves " added 3, 2 failed", which refuses. A negation before that word, as in
// "USERNOTADDEDSUCCESSFULLY", makes the whole text count.
it.each([
  // What was refused, in sentences and in code words.
  ['Rule Not Found', true],
  ['Banner Name Already Exists.', true],
  ['Topic is linked with 3 courses', true],
  ["The form can't be saved", true],
  ['Data Not Analyse successfully', true],
  ['The mapping was unsuccessful', true],
  ['Successfully added 3, 2 failed', true],
  ['Something went wrong', true],
  ["User 'A1' is duplicate in sheet.", true],
  ['No records updated', true],
  ['Name is required', true],
  ['The code must be unique.', true],
  ['You have no permission to change this', true],
  ['Maximum number of users reached', true],
  ['This record is locked by Ines Moreau', true],
  ['This name is taken by another record', true],
  ['You can only change records of your own region', true],
  ['Session timed out', true],
  ['Users who have not started can’t be removed', true],
  ['NOTFOUND', true],
  ['INVALIDINPUT', true],
  ['FIELDREQUIRED', true],
  ['USERNOTADDEDSUCCESSFULLY', true],
  ['false', true],
  // What was done, though it sounds like a refusal.
  ['', false],
  ['SUCCESS', false],
  ['Errors and failures was deleted successfully', false],
  ['Notaries and notices saved', false],
  ['No. 12 saved', false],
  ['Request sent. Approval is required', false],
  ['Added successfully, a confirmation is required', false],
  ['No error', false],
  ['Reminder sent to 3 learners who have not started', false],
  ['3 rows saved, 0 failed', false],
  ['NOERROR', false],
  ['NOTIFICATIONSENT', false],
  ['NOTEADDED', false],
  ['ANNOTATIONSAVED', false],
  ['EXISTINGUSERSUPDATED', false],
  ['Course Sucessfully added', false],
])('hears in "%s" a refusal: %s', (text, isRefusal) => {
  expect(saysNo(text)).toBe(isRefusal);
});

// A status in a list's row counts only if the row holds nothing but words and status: `Name` makes
// the sixth case data.
it.each([
  [{ Status: 0 }, true],
  [{ Status: '1' }, false],
  [[{ response: 'Not Changed' }], true],
  [[{ Status: 0, Message: 'Choose another name' }], true],
  [{ success: false, message: 'Choose another name' }, true],
  [[{ Status: 0, Name: 'Draft' }], false],
  [0, false],
  [false, true],
  [null, false],
])('takes %j for a refusal: %s', (reply, isRefusal) => {
  expect(isRefused(reply)).toBe(isRefusal);
});

// `{ Status: 0 }` passes because a status without words may be the learner's, but `success: false`
// is clear by itself. "Already sent" is a refusal in `saysNo`, yet counts as taken.
it.each([
  [{ Status: 0, Message: 'Come back on Monday' }, false],
  [{ success: false }, false],
  [{ Status: 0, Message: 'Already sent' }, true],
  [{ Status: 1, Message: 'Come back on Monday' }, true],
  [{ Status: 0, Message: 'Saved successfully' }, true],
  [{ Status: 0, AssessmentID: 7 }, true],
  [{ Status: 0, Score: 20, Message: 'Below 60' }, true],
  [{ Status: 0 }, true],
])('counts what was answered by %j as taken: %s', (reply, isTaken) => {
  const check = expect(() => checkTaken(reply));
  if (isTaken) check.not.toThrow();
  else check.toThrow(replyText(reply));
});

// The same words fail as a list's only row but stay as a bare object, which may itself be the
// data. A further member such as `id` makes the row data too.
it.each([
  [[{ message: 'Please try again later' }], 'fails'],
  [[{ message: 'Session expired' }], 'fails'],
  [[{ message: 'No records found' }], null],
  [[{ message: 'Please try again later', id: 7 }], 'stays'],
  [{ message: 'Please try again later' }, 'stays'],
])('takes %j for no row of data: %s', (reply, outcome) => {
  // `toBe` compares identity, so data must come back as the same object, not a copy.
  if (outcome === 'fails') expect(() => given(reply)).toThrow(replyText(reply));
  else expect(given(reply)).toBe(outcome === null ? null : reply);
});
