/*
 * Checks how keys are written into a text and found there again.
 */
import { keysIn, unknownKeys, writeKey } from './keys-in-text';

it.each([
  ['Dear', true, 'Dear{{Name}}'],
  ['Dear {{Name}}', true, 'Dear {{Name}}'],
  ['{{Name}}, {{Name}}', false, ', {{Name}}'],
  ['Dear', false, 'Dear'],
])('writes a key into "%s" (wanted: %s)', (text, isWanted, expected) => {
  expect(writeKey(text, '{{Name}}', isWanted)).toBe(expected);
});

// A hyphen, square brackets, a letter beyond ASCII or nothing between the braces keeps a key from
// being found. Known keys are compared with their case.
it('finds the keys that a check can know', () => {
  const text = '{{First Name}} {one} {{User-Name}} {{a[0]}} {} {{Ünal}} {{{x}}}';
  expect(keysIn(text)).toEqual(['{{First Name}}', '{one}', '{{{x}}}']);
  expect(unknownKeys(text, ['{one}', '{{first name}}'])).toEqual(['{{First Name}}', '{{{x}}}']);
  expect(unknownKeys(text, [])).toEqual([]);
});
