import { utils, write } from '@e965/xlsx';

/** A workbook of the kind that ends in ".xls", with one sheet. */
export function oldWorkbook(name: string, rows: readonly (readonly string[])[]): Uint8Array {
  const book = utils.book_new();
  utils.book_append_sheet(book, utils.aoa_to_sheet(rows.map((row) => [...row])), name);
  return write(book, { type: 'buffer', bookType: 'biff8' }) as Uint8Array;
}
