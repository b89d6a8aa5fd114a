import { saysNo } from './says-no';

it.each([
  // What was refused, in sentences and in code words.
  ['Rule Not Found', true],
  ['Banner Name Already Exists.', true],
  ['Topic is linked with 3 courses', true],
  ["The form can't be saved", true],
  ['Data Not Analyse successfully', true],
  ['The mapping was unsuccessful', true],
  ['Successfully added 3, 2 failed', true],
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
  ['NOTIFICATIONSENT', false],
  ['NOTEADDED', false],
  ['ANNOTATIONSAVED', false],
  ['EXISTINGUSERSUPDATED', false],
  ['Course Sucessfully added', false],
])('hears in "%s" a refusal: %s', (text, isRefusal) => {
  expect(saysNo(text)).toBe(isRefusal);
});
