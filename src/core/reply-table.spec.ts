/*
 * Runs `readReply` over replies of many shapes and compares the word it finds and the type of its
 * meaning. The rows cover where the word stands, which table entry wins, and when a refusal
 * overrides "*".
 */
import { readReply, type Replies } from './reply-table';

const done = { type: 'success' } as const;
const refused = { type: 'error' } as const;
/**
 * Keys without asterisks must match the whole word, so "Not deleted" doesn't fall to DELETED.
 */
const words = { DELETED: done, 'NOT DELETED': refused, '*linked*': refused, '*exists*': refused };

// "Name exists" succeeds because its whole-word entry goes before "*exists*". "NOTDELETED" fails
// although "*deleted*" means success, since the part itself says no refusal; "*exists*" does, so
// there the success stands. Without `isInAnyRow` the search ends at "Safety", which the table
// doesn't know.
it.each<[unknown, Replies, string, string]>([
  ['deleted ', words, 'deleted', 'success'],
  [{ message: '', Message: null, Response: 'Not deleted' }, words, 'Not deleted', 'error'],
  [
    [{ response: 'Topic is Linked with 3 courses' }],
    words,
    'Topic is Linked with 3 courses',
    'error',
  ],
  ['Name exists', { ...words, 'NAME EXISTS': done }, 'Name exists', 'success'],
  ['', words, '', 'error'],
  ['Sent', { ...words, '*': done }, 'Sent', 'success'],
  [
    { message: 'DELETED', response: 'Not deleted' },
    { words, field: 'response' },
    'Not deleted',
    'error',
  ],
  [['Safety', 'DELETED'], { words, isInAnyRow: true }, 'DELETED', 'success'],
  [['Safety', 'DELETED'], words, 'Safety', 'error'],
  [[], { words: { '*': done }, isInAnyRow: true }, '', 'success'],
  [null, words, '', 'error'],
  ['Rule Not Found', { ...words, '*': done }, 'Rule Not Found', 'error'],
  [false, { '*': done }, 'false', 'error'],
  [[{ response: 0 }], { '*': done }, '0', 'error'],
  [57, { '': refused, '*': done }, '57', 'success'],
  ['NOTDELETED', { '*deleted*': done, '*': done }, 'NOTDELETED', 'error'],
  [{ Status: 0, Message: 'Choose another name' }, { '*': done }, 'Choose another name', 'error'],
  [{ Message: 'Name exists' }, { words: { '*': done }, field: 'response' }, 'Name exists', 'error'],
  ['Saved; the name exists twice', { '*exists*': done }, 'Saved; the name exists twice', 'success'],
])('reads %j by %j as "%s", a %s', (reply, replies, word, type) => {
  const found = readReply(reply, replies);
  expect([found.word, found.meaning.type]).toEqual([word, type]);
});
