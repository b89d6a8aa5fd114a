/*
 * Checks that a distributor's numbers survive the way to the server, into storage or a link, and
 * back. Each writer adds a prefix that its reader takes off again, so the cases run both on the
 * same value. What users type or copy from papers has to end in the same form as a bare number.
 */
import {
  distributorLink,
  identifierWithPrefix,
  numberWithPrefix,
  readDistributorLink,
  rememberedIdentifier,
  rememberedNumber,
  typedIdentifier,
} from '#protocol/sign-in/distributor-numbers';

it.each([
  ['ARN', '123', 'ARN-0123'],
  ['RIA', '123', 'IN0123'],
  ['ARN', '12345', 'ARN-12345'],
] as const)('sends the %s number %s as %s, and knows it again', (kind, number, sent) => {
  expect(numberWithPrefix(kind, number)).toBe(sent);
  const remembered = { kind, number: number.padStart(4, '0') };
  // The stored kind contradicts the prefix on purpose: "1" stands for RIA, yet ARN-0123 must come
  // back as an ARN.
  expect(rememberedNumber(sent, kind === 'RIA' ? '' : '1')).toEqual(remembered);
});

it.each([
  ['ARN', ' arn-10042', 'ARN-10042'],
  ['RIA', 'INA42000', 'INA42000'],
] as const)('takes the %s number %s from papers as %s', (kind, typed, sent) => {
  expect(numberWithPrefix(kind, typed)).toBe(sent);
});

it('takes the stored kind for a number without a prefix', () => {
  expect(rememberedNumber('0123', '1')).toEqual({ kind: 'RIA', number: '0123' });
  expect(rememberedNumber('0123', '')).toEqual({ kind: 'ARN', number: '0123' });
});

// An "@" or a length of exactly ten characters keeps a text as it is; any other counts as an EUIN
// and gets the E.
it.each([
  ['123456', 'E123456'],
  ['hugo@lambert.example', 'hugo@lambert.example'],
  ['9876543210', '9876543210'],
])('sends the second identifier %s as %s', (typed, sent) => {
  expect(identifierWithPrefix(typed)).toBe(sent);
  expect(rememberedIdentifier(sent)).toBe(typed);
});

// Blanks must go before the length is tested: "98765 43210 " has twelve characters and would
// otherwise get an E. A typed E is replaced, not doubled.
it.each([
  [' E204518', 'E204518'],
  ['e204518', 'E204518'],
  ['E 204518', 'E204518'],
  ['98765 43210 ', '9876543210'],
])('takes the second identifier %s, as it is printed, for %s', (typed, sent) => {
  expect(identifierWithPrefix(typedIdentifier(typed))).toBe(sent);
});

it('reads the link that it writes, and takes a damaged word for an empty one', () => {
  const words = ['QVJOLTAxMjM=', 'cmVmLXVuZGVmaW5lZA==', 'MA==', 'RS0xMjM0NTY='] as const;
  const link = { kind: 'ARN', number: '0123', identifier: '123456' } as const;
  expect(distributorLink(link)).toEqual(['/b2cdistributor', ...words]);
  const [arn, id, type, euin] = words;
  expect(readDistributorLink({ arn, id, type, euin })).toEqual({ ...link, reference: '' });
  // The unreadable number stays empty instead of being padded to 0000, and the reference 42 is
  // kept.
  expect(readDistributorLink({ arn: '%', id: 'cmVmLTQy', type: 'MQ==', euin: '!' })).toEqual({
    kind: 'RIA',
    number: '',
    reference: '42',
    identifier: '',
  });
  // Here the reference is readable too, but a number written as "undefined" discards it.
  const nobody = readDistributorLink({
    arn: btoa('ARN-undefined'),
    id: btoa('ref-42'),
    type,
    euin,
  });
  expect([nobody.number, nobody.reference]).toEqual(['', '']);
});
