/*
 * Checks the functions that page, sort, filter and write grid rows, without any component. The
 * sorting and filtering cases share one set of rows, which works because neither function changes
 * the array it gets.
 */
import { dayFirst } from '#protocol/dates';
import { cellText, columnsOf, filterRows, type GridColumn, pageSizes, sortRows } from './grid-rows';

// The count itself ends the list, so a step must stay below it: 50 rows give no step and 50 stands
// once, while 60 rows give one step, 50.
it.each([
  [0, []],
  [7, [7]],
  [10, [10]],
  [11, [10, 11]],
  [50, [10, 50]],
  [60, [10, 50, 60]],
  [120, [10, 50, 100, 120]],
])('offers for %i rows the page sizes %j', (count, sizes) => {
  expect(pageSizes(count)).toEqual(sizes);
});

const rows = [
  { name: 'berth', minutes: '9', cost: 12.5, since: '05/03/2024' },
  { name: 'Crane', minutes: '10', cost: 12.25, since: '31/12/2023' },
  { name: 'Éclair', minutes: '2', cost: null, since: null },
  { name: 'Dock', minutes: '100', cost: 3, since: '03/05/2024 08:00' },
];
type Row = (typeof rows)[number];

/**
 * `minutes` has a text but no value, so it sorts and filters by "Long" and "Short", not by its
 * number.
 */
const columns: readonly GridColumn<Row>[] = [
  { field: 'name' },
  { field: 'minutes', text: ({ minutes }) => (Number(minutes) > 9 ? 'Long' : 'Short') },
  { field: 'cost' },
  { field: 'since', value: ({ since }) => dayFirst(since) },
];

// Equal cells keep their places, as Crane and Dock do, both "Long". Empty cells come first, and
// last when descending, as the sign turns them too.
it.each([
  [{ field: 'name' }, 'berth,Crane,Dock,Éclair'],
  [{ field: 'minutes' }, 'Crane,Dock,berth,Éclair'],
  [{ field: 'cost', isDescending: true }, 'berth,Crane,Dock,Éclair'],
  [{ field: 'since' }, 'Éclair,Crane,berth,Dock'],
])('sorts by %j', (order, names) => {
  expect(sortRows(rows, columns, order).map(({ name }) => name)).toEqual(names.split(','));
});

it('sorts numbers that come as texts by their size', () => {
  // Without a matching column the row's own member is compared, and the numeric collator puts "9"
  // before "10".
  const sorted = sortRows(rows, [], { field: 'minutes' });
  expect(sorted.map(({ minutes }) => minutes)).toEqual(['2', '9', '10', '100']);
});

// All conditions must hold: Éclair has a "c" but is "Short", so the last case drops it.
it.each([
  [{ name: ' C ' }, 'Crane,Éclair,Dock'],
  [{ since: '05/2024' }, 'Dock'],
  [{ name: 'c', minutes: 'long' }, 'Crane,Dock'],
])('filters by what cells say: %j', (wanted, names) => {
  const found = filterRows(rows, columns, wanted, '1');
  expect(found.map(({ name }) => name)).toEqual(names.split(','));
});

// Midnight counts as no time, the year 1900 as no day, and a moment is recognised only at the
// start of the text.
it.each([
  ['2026-03-09T14:05:00', '09/03/2026 14:05'],
  ['2026-03-09T00:00:00', '09/03/2026'],
  ['1900-01-01T00:00:00', ''],
  ['On 2026-03-09T14:05', 'On 2026-03-09T14:05'],
])('writes %s as %s', (since, text) => {
  expect(cellText({ since }, { field: 'since' }, '1')).toBe(text);
});

it('finds a row that is named after a day by its name, and shows it so', () => {
  const [row, column] = [{ name: '2026-03-09' }, { field: 'name' }] as const;
  // A day without a time doesn't match the pattern for moments, so it isn't rewritten. Below, the
  // row itself serves as the filter, looking for its own name.
  expect(cellText(row, column, '1')).toBe(row.name);
  expect(filterRows([row], [column], row, '1')).toEqual([row]);
});

it('makes a column of every member, in its place also if only later rows have it', () => {
  const found = columnsOf([
    { Name: 'Ana', Marks: 3 },
    { Code: 'E1', Name: 'Bo', 'Home port': 'Hull', Marks: 4, Rank: 1 },
  ]);
  // Code leads because the second row has it before Name.
  expect(found.map(({ name }) => name)).toEqual(['Code', 'Name', 'Home port', 'Marks', 'Rank']);
});
