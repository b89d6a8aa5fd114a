import { read, utils } from '@e965/xlsx';

/** The sheets of a workbook by name; undefined if the file is no workbook. */
export function readWorkbook(bytes: Uint8Array): ReadonlyMap<string, string[][]> | undefined {
  if (String.fromCharCode(...bytes.subarray(0, 2)) !== 'PK') return undefined;
  const { Sheets } = read(bytes, { dense: true });
  const rowsOf = (sheet: (typeof Sheets)[string]) =>
    utils.sheet_to_json<unknown[]>(sheet, { header: 1, defval: '' });
  return new Map(
    Object.entries(Sheets).map(([name, sheet]) => [
      name,
      rowsOf(sheet).map((row) => row.map(String)),
    ]),
  );
}
