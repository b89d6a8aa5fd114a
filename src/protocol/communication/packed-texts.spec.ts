/*
 * Checks that packed texts return to their language ids by position, with "" for a missing text
 * and nothing without ids.
 */
import { packTexts, unpackTexts } from '#protocol/communication/packed-texts';

it('gives each language its own text back', () => {
  const packed = packTexts(['<p>Hello, you</p>', '', 'Hoi']);
  expect([...unpackTexts('7,3, 1', packed)]).toEqual([
    [7, '<p>Hello, you</p>'],
    [3, ''],
    [1, 'Hoi'],
  ]);
  expect([...unpackTexts('7,3', 'One')]).toEqual([
    [7, 'One'],
    [3, ''],
  ]);
  expect([...unpackTexts('', '')]).toEqual([]);
});
