/*
 * Checks that savedReplies takes a refusal for an error even if it contains "successfully", and an
 * unknown reply for a warning.
 */
import { readReply } from '#core/reply-table';
import { savedReplies } from './saved-replies';

it.each([
  ['Banner Added Successfully.', 'success'],
  ['Banner saved successfully', 'success'],
  ['Banner could not be saved successfully', 'error'],
  ['Atleast one banner should be Active', 'error'],
  ['', 'error'],
  ['Saved', 'warning'],
  ['Database is full', 'warning'],
])('takes "%s" for a %s', (word, type) => {
  expect(readReply(word, savedReplies(word, ' Go on')).meaning.type).toBe(type);
});
