import type { CellObject, WorkSheet } from '@e965/xlsx';
import { dayPattern } from '#protocol/dates';

/** Cells by the texts of the header row; a cell without a value has none. */
export type SheetRow = Readonly<Record<string, string | undefined>>;

/** Cells by the texts of the header row, with numbers and truths as such. */
export type ValueRow = Readonly<Record<string, string | number | boolean | undefined>>;

export interface ReadSheet {
  readonly name: string;
  /** The rows below the header; those without any value are left out. */
  readonly rows: readonly SheetRow[];
  /** These rows with numbers and truths as such, whatever the cells show. */
  readonly values: readonly ValueRow[];
  /** All rows that hold a value, cell by cell, the header among them. */
  readonly cells: readonly (readonly string[])[];
}

/** Options that read a sheet in half the time, with the formats of its cells. */
const needed = { cellFormula: false, cellHTML: false, cellNF: true, dense: true };

/**
 * Mends what the library shows otherwise than people know it. Long numbers are "9.19877E+11"; here
 * they are codes and telephone numbers. Days in formats that it can't follow, such as dd.mm.yyyy,
 * are bare numbers.
 */
function spellOut(sheet: WorkSheet, dayText: (value: CellObject['v']) => string): void {
  const rows: readonly (readonly (CellObject | undefined)[] | undefined)[] = sheet['!data'] ?? [];
  for (const row of rows)
    for (const cell of row ?? []) {
      if (!cell) continue;
      const { t, v, w, z = '' } = cell;
      const isDay = /[dy](?![^[]*\])/i.test(String(z)); // in brackets, these letters name a colour
      if (w === undefined && t === 'n' && isDay) cell.w = dayText(v);
      if (w && /\dE\+/.test(w) && Number.isSafeInteger(v)) cell.w = String(v);
      cell.z = 'General'; // with their formats, days would be no numbers among the `values`
    }
}

/**
 * The text of a UTF-8 file; undefined for a workbook. Many systems call text files ".xls", and no
 * mark in them tells how to read them.
 */
function utf8Text(bytes: ArrayBuffer): string | undefined {
  if (new Uint8Array(bytes).includes(0)) return undefined; // a workbook, or UTF-16
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return undefined;
  }
}

/** The sheets that hold anything, since new workbooks often have empty ones; all if none does. */
export async function readFilledSheets(file: Blob): Promise<ReadSheet[]> {
  const all = await readSheets(file);
  const filled = all.filter(({ cells }) => cells.length);
  return filled.length ? filled : all;
}

/**
 * The sheets of a workbook, cells as the texts that they show; dates in the user's order, for a
 * workbook leaves that to whoever opens it. What is no workbook reads as one.
 */
export async function readSheets(file: Blob, dayOrder: string | number = ''): Promise<ReadSheet[]> {
  const { read, utils } = await import('@e965/xlsx');
  const bytes = await file.arrayBuffer();
  const text = utf8Text(bytes);
  const type = text === undefined ? 'array' : 'string';
  const dateNF = dayPattern(dayOrder);
  const book = read(text ?? bytes, { ...needed, dateNF, type });
  return book.SheetNames.map((name) => {
    const sheet = book.Sheets[name] ?? {};
    spellOut(sheet, (v) => utils.format_cell({ t: 'n', v, z: dateNF }));
    const options = { raw: false, blankrows: false };
    return {
      name,
      get rows() {
        return utils.sheet_to_json<SheetRow>(sheet, options);
      },
      get values() {
        return utils.sheet_to_json<ValueRow>(sheet, { ...options, raw: true });
      },
      get cells() {
        return utils.sheet_to_json<string[]>(sheet, { ...options, header: 1, defval: '' });
      },
    };
  });
}
