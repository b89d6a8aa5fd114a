/*
 * Checks the export services at two depths: the sheets they build in memory, and the files that
 * reach the device. The first test also reads its workbook back, since names and cells may change
 * on the way into the file. The last one follows whole exports on a phone.
 */
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import {
  ExcelExportService,
  LocalizedExcelExportService,
  SheetExportService,
} from './excel-export.service';
import { readSheets } from './read-sheets';
import { writeWorkbook } from './sheets';

/**
 * The records differ in their fields on purpose: the second has no Score, and the first is marked
 * as deleted.
 */
const rows = [
  { Name: 'Ana', Score: 0, isDeleted: 'Y' },
  { Name: 'Bo', City: 'Oslo' },
];

it('writes the columns that are asked for, and strikes out what is deleted', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/');
  const service = client.get(ExcelExportService);
  // The empty City becomes '-', while the 0 stays, for it is a value.
  const criteria = service.customizeObject({ Region: 'North', City: '', Score: 0 });
  const [first, second] = service.createExcel(
    service.createExcel([], criteria, ['Field Name', 'Field Value'], 'SearchCriteria'),
    rows,
    ['Score', 'Name', 'Nothing'],
    'Report [1/2]',
  );
  // Index 0 is the header. The 0 is written as a number, and 'Nothing', which no record has,
  // leaves null.
  expect(second?.data[1]).toEqual([
    { value: 0, textDecoration: { strikethrough: true } },
    { value: 'Ana', textDecoration: { strikethrough: true } },
    null,
  ]);
  expect(second?.data[2]).toEqual([null, { value: 'Bo' }, null]);
  // Month 2 is March. Both are local times, and the sheet gets the same clock time as UTC, so the
  // result doesn't depend on the time zone of the machine.
  const joined = [{ Joined: new Date(2026, 2, 9) }, { Joined: '2026-03-09T08:05:00' }];
  const [days] = service.createExcel([], joined, ['Joined'], 'Days');
  expect(days?.data.slice(1, 3)).toEqual([
    [{ value: new Date('2026-03-09T00:00Z'), format: 'dd/mm/yyyy' }], // spreadsheets sort by it
    [{ value: new Date('2026-03-09T08:05Z'), format: 'dd/mm/yyyy hh:mm' }],
  ]);

  // Brackets and slashes may not stand in a sheet's name: 'Report [1/2]' comes back with spaces
  // for them and none at the end.
  const sheets = await readSheets(await writeWorkbook([first, second].filter((one) => !!one)));
  expect(sheets.map(({ name, cells }) => [name, cells])).toEqual([
    [
      'SearchCriteria',
      [
        ['Field Name', 'Field Value'],
        ['Region', 'North'],
        ['City', '-'],
        ['Score', '0'],
      ],
    ],
    [
      'Report  1 2',
      [
        ['Score', 'Name', 'Nothing'],
        ['0', 'Ana', ''],
        ['', 'Bo', ''],
      ],
    ],
  ]);
});

it('translates the header only where that is wanted', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/');
  // The first cell of the first row is the head of the sole column.
  const heads = [ExcelExportService, LocalizedExcelExportService].map(
    (service) => client.get(service).createExcel([], [], ['SCORE'], 'Scores')[0]?.data[0]?.[0],
  );
  expect(heads).toMatchObject([{ value: 'SCORE' }, { value: 'Score' }]);
});

const workbook = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

class Phone extends TestPhone {
  /**
   * Paths and types in the order in which files were opened.
   */
  readonly shown: string[] = [];
  override openFile(path: string, type = ''): Promise<void> {
    this.shown.push(`${path} as ${type}`);
    return Promise.resolve();
  }
}

it('puts files among those of the phone’s owner, and writes none without columns', async () => {
  const device = new Phone();
  device.disk.web.set(URL.createObjectURL(new Blob()), 'a workbook');
  const client = new TestClient({ user: 'admin', device });
  await client.open('/');
  // No rows and no columns give an empty header, so the export ends before writing; 'Nobody' is
  // therefore absent from the paths below.
  await client.get(ExcelExportService).exportAsExcelFile([], 'Nobody');
  await client.get(SheetExportService).exportAsExcelFile(rows, 'Names');
  const service = client.get(ExcelExportService);
  // The spy still calls through; it just lets the test see the columns, the third argument.
  const sheet = vi.spyOn(service, 'createExcel');
  await service.exportAsExcelFile(rows, 'Scores');
  // Services leave out what is empty.
  expect(sheet.mock.lastCall?.[2]).toEqual(['Name', 'City', 'Score', 'isDeleted']);
  // The name holds the current time in milliseconds, 13 digits, which differ from run to run.
  expect(device.shown.map((path) => path.replace(/\d{13}/, '<time>'))).toEqual([
    `external/Download/Names.xlsx as ${workbook}`,
    `external/Download/Scores_export_<time>.xlsx as ${workbook}`,
  ]);
});
