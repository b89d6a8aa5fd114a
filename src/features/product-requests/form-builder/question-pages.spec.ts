/*
 * Checks the page arithmetic on whole sections written as short texts. Each case is read into
 * questions and a counter, changed by one function and, except for pageAt, written back, so one
 * comparison covers pages, breaks and counter together.
 */
import { type Paged, pageAt, type Pages, toggleBreak, withoutQuestion } from './question-pages';

/**
 * Reads questions from a text. "0 0| 1" means two on page 0, with a page break after the second,
 * and one on page 1.
 */
const read = (text: string, counter: number): Pages<Paged> => ({
  questions: text
    .split(' ')
    .filter(Boolean)
    .map((one) => ({ page: Number.parseInt(one), hasBreak: one.endsWith('|') })),
  counter,
});
const write = ({ counter, questions }: Pages<Paged>) => [
  questions.map(({ hasBreak, page }) => `${page}${hasBreak ? '|' : ''}`).join(' '),
  counter,
];

// The counter only follows the last page. In the last case it is 4 and the section ends on page 1,
// so it stays 4.
it.each([
  ['in the middle', '0 0 0 0 0', 0, 1, '0 0| 1 1 1', 1],
  ['taken back', '0 0| 1 1 1', 1, 1, '0 0 0 0 0', 0],
  ['at the end', '0 0', 0, 1, '0 0|', 1],
  ['taken back at the end', '0 0|', 1, 1, '0 0', 0],
  ['in an earlier section', '0 0', 4, 0, '0| 1', 4],
])('ends a page: %s', (_, before, counter, at, after, next) => {
  expect(write(toggleBreak(read(before, counter), at))).toEqual([after, next]);
});

// With "0| 1| 2 2", page 1 loses its only question, so both 2s become 1 and the counter falls from
// 2 to 1.
it.each([
  ['one of two on a page', '0 0 0| 1', 1, 0, '0 0| 1', 1],
  ['the only one of a page', '0| 1| 2 2', 2, 1, '0| 1 1', 1],
  ['the one that ends the page', '0 0| 1', 1, 1, '0| 1', 1],
  ['the last of a section', '0', 0, 0, '', 0],
])('closes the gap of a deleted question: %s', (_, before, counter, at, after, next) => {
  expect(write(withoutQuestion(read(before, counter), at))).toEqual([after, next]);
});

it.each([
  ['an empty section', '', 0, 3],
  ['the end', '0 0', 2, 0],
  ['the end behind a break', '0 0|', 2, 1],
  ['further up', '0| 1 1', 0, 0],
])('finds the page of a new question: %s', (_, text, at, page) => {
  expect(pageAt(read(text, 3).questions, at, 3)).toBe(page);
});
