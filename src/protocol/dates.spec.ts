import { orderedDay, typedDay } from '#protocol/dates';

it.each([
  ['9/3/2026', 1, '2026-03-09'],
  ['09.03.2026', '', '2026-03-09'],
  ['09032026', 1, '2026-03-09'],
  ['3/9/2026', 3, '2026-03-09'],
  ['03092026', '3', '2026-03-09'],
  ['20260309', 2, '2026-03-09'],
  ['2026-03-09', 1, '2026-03-09'],
  ['29/2/2024', 1, '2024-02-29'],
  ['29/2/2026', 1, undefined],
  ['3/25/2026', 1, undefined],
  ['9/3/26', 1, undefined],
  ['9/3', 1, undefined],
  ['tomorrow', 1, undefined],
])('reads "%s", typed in order %s, as %s', (text, order, day) => {
  expect(typedDay(text, order)).toBe(day);
});

it.each([
  [1, '09/03/2026'],
  [2, '2026/03/09'],
  [3, '03/09/2026'],
  ['', '09/03/2026'],
])('shows a day in order %s as %s', (order, shown) => {
  expect(orderedDay('2026-03-09', order)).toBe(shown);
  expect(typedDay(shown, order)).toBe('2026-03-09');
});
