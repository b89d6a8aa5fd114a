/*
 * Checks list sheets twice: as data, where the type of each cell matters, and as a written
 * workbook, whose XML is opened to see the name the sheet really got.
 */
import { TextWriter, Uint8ArrayReader, ZipReader } from '@zip.js/zip.js';
import { dayFirst } from '#protocol/dates';
import { columnsOf, type GridColumn } from '../admin-grid/grid-rows';
import { listSheet } from './list-sheet';
import { writeWorkbook } from './sheets';

/**
 * The second row has the empty values, '' and null, and a time beside its day.
 */
const rows = [
  { code: '00123', minutes: '35', cost: 12.5, since: '09/03/2026', on: true },
  { code: '7', minutes: '', cost: null, since: '09/03/2026 14:05', on: false },
];
type Row = (typeof rows)[number];

/**
 * A `value` turns text into a number or day, and a `text` gives the words to show. The code has
 * neither, so it stays text with its zeros. Empty minutes stay '' instead of becoming 0.
 */
const columns: readonly GridColumn<Row>[] = [
  { field: 'code', title: 'CODE' },
  { field: 'minutes', name: 'Minutes', value: ({ minutes }) => minutes && Number(minutes) },
  { field: 'cost', name: 'Cost' },
  { field: 'since', name: 'Since', value: ({ since }) => dayFirst(since) },
  { field: 'on', name: 'State', group: 'Now', text: ({ on }) => (on ? 'Active' : 'Inactive') },
];

/**
 * Lower case shows which heads were translated: the title 'CODE' is, the names are not.
 */
const say = (key: string) => key.toLowerCase();
const bold = (value: string) => ({ value, fontWeight: 'bold' });

it('writes numbers and days as such, and codes with their zeros', () => {
  // Day order '3' puts the month first in the format; the dates themselves are the same in any
  // order. The hours appear just where there is a time.
  expect(listSheet('Courses', rows, columns, say, '3').data).toEqual([
    ['code', 'Minutes', 'Cost', 'Since', 'Now – State'].map(bold),
    [
      { value: '00123' },
      { value: 35 },
      { value: 12.5 },
      { value: new Date('2026-03-09T00:00Z'), format: 'mm/dd/yyyy' },
      { value: 'Active' },
    ],
    [
      { value: '7' },
      null,
      null,
      { value: new Date('2026-03-09T14:05Z'), format: 'mm/dd/yyyy hh:mm' },
      { value: 'Inactive' },
    ],
  ]);
});

// Spreadsheets refuse names with []:*?/\ in them, with an apostrophe at the start, or over 31
// characters. The third name is cut to exactly 31, and the fourth has nothing left, so it gets a
// substitute.
it.each([
  ['Users', 'Users'],
  ["'Courses' [all]: 1/2?", "Courses'  all   1 2"],
  ['Learning interventions of all tenants', 'Learning interventions of all t'],
  ['***', 'Sheet 1'],
])('names the sheet of "%s" so that the workbook opens: "%s"', async (name, expected) => {
  const book = await writeWorkbook([listSheet(name, rows, columnsOf(rows), say, '1')]);
  const zip = new ZipReader(new Uint8ArrayReader(new Uint8Array(await book.arrayBuffer())), {
    strictness: 'tolerant',
  });
  // This entry of the archive lists the sheets with their names.
  const file = (await zip.getEntries()).find(({ filename }) => filename === 'xl/workbook.xml');
  // Without the entry the XML is empty, no sheet is found, and the expectation fails.
  const xml = file && !file.directory ? await file.getData(new TextWriter()) : '';
  const found = new DOMParser().parseFromString(xml, 'text/xml').querySelector('sheet');
  expect(found?.getAttribute('name')).toBe(expected);
});
