/*
 * Checks how a record's recipients are split into offered words and typed addresses, and how they
 * are joined again.
 */
import { readRecipients, writeRecipients, wrongAddresses } from './recipients';

const offered = ['{{User}}', '{{Manager}}', 'OTHER'];

// Each row holds the stored text, what is read from it, and what is written back. The order can
// change: "{{Gone}},{{User}}" returns as "{{User}},{{Gone}}", because words on offer come first.
it.each([
  ['', { keys: [], typed: '' }, ''],
  [' {{user}}', { keys: ['{{User}}'], typed: '' }, '{{User}}'],
  [
    '{{Manager}}, a@b.example,c@d.example',
    { keys: ['{{Manager}}', 'OTHER'], typed: 'a@b.example,c@d.example' },
    '{{Manager}},a@b.example,c@d.example',
  ],
  ['OTHER', { keys: [], typed: '' }, ''],
  [
    'a@b.example; c@d.example;',
    { keys: ['OTHER'], typed: 'a@b.example,c@d.example' },
    'a@b.example,c@d.example',
  ],
  ['{{Gone}},{{User}}', { keys: ['{{User}}', '{{Gone}}'], typed: '' }, '{{User}},{{Gone}}'],
])('reads "%s", and never mails to "OTHER"', (text, expected, written) => {
  const found = readRecipients(text, offered);
  expect(found).toEqual(expected);
  expect(writeRecipients(found)).toBe(written);
});

it('leaves out what was typed before "OTHER" lost its tick', () => {
  const recipients = { keys: ['{{User}}'], typed: 'no address' };
  expect(writeRecipients(recipients, '|')).toBe('{{User}}');
  expect(wrongAddresses(recipients)).toEqual([]);
});

it('takes any address, and nothing that is none', () => {
  const right = 'Ana.L@Quay.Example, a@quay.nl; ana+news@quay.nl; hr@support.quay.co.uk;';
  expect(wrongAddresses({ keys: ['OTHER'], typed: right })).toEqual([]);
  // These lack a dot after the "@", end in one, have no "@", or contain a space. None may contain
  // "," or ";", since the joined text is split there again.
  const wrong = ['ana@quay', 'ana@quay.', '{{User}}', 'ana b@quay.nl'];
  expect(wrongAddresses({ keys: ['OTHER'], typed: wrong.join() })).toEqual(wrong);
});
