import { read, utils } from '@e965/xlsx';
import type { UploadedFile } from '#demo-server/world';

/** A row's cells by the texts of the header. */
export type SheetRow = Readonly<Record<string, string | undefined>>;

/** The rows of a workbook's first sheet; undefined if the file is no workbook. */
export function readSheet(file: UploadedFile | undefined): SheetRow[] | undefined {
  const isWorkbook = file && String.fromCharCode(...file.bytes.subarray(0, 2)) === 'PK';
  if (!isWorkbook) return undefined;
  const { SheetNames, Sheets } = read(file.bytes, { dense: true, dateNF: 'yyyy-mm-dd' });
  const sheet = Sheets[SheetNames[0] ?? ''];
  return sheet && utils.sheet_to_json<SheetRow>(sheet, { raw: false, blankrows: false });
}
