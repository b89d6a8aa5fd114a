/*
 * Checks how workbooks and text files come back as rows, values and cells. Some books are made by
 * the app's own writer; those with special date formats are built with the library, since the raw
 * number and format of a cell matter there.
 */
import { readSheets } from './read-sheets';
import { writeWorkbook } from './sheets';

it('reads cells as the texts that they show, by their heads and by their places', async () => {
  const text = (value: string) => ({ value });
  const book = await writeWorkbook([
    { sheet: 'Legend', data: [[text('Rating')]] },
    {
      sheet: 'Users',
      data: [
        [text('Code'), text('Since'), text('Score')],
        [null, null, null],
        [text('00123'), { value: new Date('2026-03-09T00:00Z'), format: 'dd/mm/yyyy' }, null],
      ],
    },
  ]);
  const [, users] = await readSheets(book);
  expect(users?.name).toBe('Users');
  // The empty Score has no key here, but is '' among the cells. The row of nulls is in neither.
  expect(users?.rows).toEqual([{ Code: '00123', Since: '09/03/2026' }]);
  expect(users?.cells).toEqual([
    ['Code', 'Since', 'Score'],
    ['00123', '09/03/2026', ''],
  ]);
});

/**
 * A book with one day below its head, stored as sheets store it: 46090 is 9 March 2026, counted in
 * days.
 */
const dayBook = async (format: string, bookType: 'biff8' | 'xlsx' = 'xlsx') => {
  const { utils, write } = await import('@e965/xlsx');
  const sheet = {
    A1: { t: 's', v: 'Since' },
    A2: { t: 'n', v: 46090, z: format },
    '!ref': 'A1:A2',
  };
  const book = utils.book_new();
  utils.book_append_sheet(book, sheet, 'Users');
  return new Blob([write(book, { type: 'array', bookType }) as ArrayBuffer]);
};

// 'm/d/yy' is the format that a workbook leaves to its reader. Order 3 puts the month first;
// without an order the day leads.
it.each([
  ['', '09/03/2026'],
  [3, '03/09/2026'],
])('shows dates that the workbook leaves to its reader in his order: "%s"', async (order, day) => {
  const [read] = await readSheets(await dayBook('m/d/yy'), order);
  expect(read?.rows).toEqual([{ Since: day }]);
});

it.each(['xlsx', 'biff8'] as const)('reads days with dots in the format %s', async (type) => {
  // Each has a day or year letter outside brackets, so the bare number is spelled out as a day.
  for (const format of ['dd.mm.yyyy', 'd.m.yyyy', '[$-407]d. mmmm yyyy;@', 'yyyy年m月d日']) {
    const [read] = await readSheets(await dayBook(format, type), 3);
    expect(read?.rows).toEqual([{ Since: '03/09/2026' }]);
    // The value stays a number although the cell shows a day.
    expect(read?.values).toEqual([{ Since: 46090 }]);
  }
});

// The d of [Red] stands in brackets and names a colour, so this is no day.
it.each(['0.00\\ %', '[Red]0\\ %'])('reads a number in the format "%s"', async (format) => {
  const [read] = await readSheets(await dayBook(format));
  expect(read?.rows).toEqual([{ Since: '46090' }]);
});

// The library would show these 12 digits as 9.19877E+11.
it('reads long numbers digit by digit, as codes need them', async () => {
  const value = 919876543210;
  const [sheet] = await readSheets(
    await writeWorkbook([{ sheet: 'Users', data: [[{ value: 'Code' }], [{ value }]] }]),
  );
  expect(sheet?.rows).toEqual([{ Code: '919876543210' }]);
  expect(sheet?.values).toEqual([{ Code: value }]);
});

// Both endings are an ß. A lone 0xdf is invalid UTF-8, so strict decoding fails and the library
// gets the bytes instead.
it.each([
  ['UTF-8 without a mark', [0xc3, 0x9f]],
  ['the letters of Western Windows', [0xdf]],
])('reads a text file with %s', async (_, letter) => {
  const bytes = new Uint8Array([...new TextEncoder().encode('Text\ngro'), ...letter]);
  const [sheet] = await readSheets(new Blob([bytes]));
  expect(sheet?.rows).toEqual([{ Text: 'groß' }]);
});
