import { filterRows, type GridColumn, pageSizes, sortRows } from './grid-rows';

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
  { name: 'berth', minutes: 9, since: '2024-03-05T00:00:00' },
  { name: 'Crane', minutes: 10, since: '2023-12-31T00:00:00' },
  { name: 'Éclair', minutes: 2, since: null },
  { name: 'Dock', minutes: 100, since: '2024-05-03T00:00:00' },
];
type Row = (typeof rows)[number];

it.each([
  [{ field: 'name' }, 'berth,Crane,Dock,Éclair'],
  [{ field: 'minutes', isDescending: true }, 'Dock,Crane,berth,Éclair'],
  [{ field: 'since' }, 'Éclair,Crane,berth,Dock'],
])('sorts by %j', (order, names) => {
  expect(sortRows(rows, order).map(({ name }) => name)).toEqual(names.split(','));
});

const columns: readonly GridColumn<Row>[] = [
  { field: 'name' },
  { field: 'since', kind: 'date' },
  { field: 'minutes', text: ({ minutes }) => (minutes > 9 ? 'Long' : 'Short') },
];

it.each([
  [{ name: ' C ' }, 'Crane,Éclair,Dock'],
  [{ since: '05/2024' }, 'Dock'],
  [{ name: 'c', minutes: 'long' }, 'Crane,Dock'],
])('filters by what cells say: %j', (wanted, names) => {
  const found = filterRows(rows, columns, wanted, '1');
  expect(found.map(({ name }) => name)).toEqual(names.split(','));
});
