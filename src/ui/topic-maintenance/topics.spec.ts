/*
 * Checks which ticks remain after a search, with ids standing for whole topics.
 */
import { ticksAfterSearch } from './topics';

const topic = (id: string, parent?: string) => ({
  id,
  name: id,
  description: '',
  ...(parent && { parent }),
});
/**
 * "a1" is alone below "a"; "x" and "y" lie below each other, so climbing must end by itself.
 */
const topics = [
  ...[topic('top'), topic('a', 'top'), topic('b', 'top'), topic('c', 'top')],
  ...[topic('a1', 'a'), topic('x', 'y'), topic('y', 'x')],
];

it.each([
  ['top a', 'a'],
  ['top a b c', 'top a b c'],
  ['a a1', 'a a1'],
  ['top', 'top'],
  ['top a1', 'a1'],
  ['x', 'x'],
])('leaves of the ticks "%s" after a search: "%s"', (ticked, left) => {
  expect([...ticksAfterSearch(topics, new Set(ticked.split(' ')))].join(' ')).toBe(left);
});
