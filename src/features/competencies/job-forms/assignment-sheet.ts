import type { ReadSheet } from '#ui/sheets/read-sheets';
import { rowNumber } from './forms-sheet';

/** From when on a user works through a task group. */
export interface SheetAssignment {
  readonly code: string;
  /** Its place among all assignments, from 1. */
  readonly row: number;
  /** The number that the spreadsheet shows. */
  readonly sheetRow: number;
  readonly group: string;
  /** As the cell shows it; "" for none. */
  readonly date: string;
}

const codeColumn = 'User_Code';

/** A column is a task group. One without any date is left out, so that one can assign only some. */
export function assignmentsIn(sheet: ReadSheet | undefined): SheetAssignment[] {
  const rows = sheet?.rows ?? [];
  const [header = []] = sheet?.cells ?? [];
  const groups = [...new Set(header)].filter(
    (name) => name.trim() && name !== codeColumn && rows.some((cells) => cells[name]?.trim()),
  );
  return rows
    .flatMap((cells) =>
      groups.map((name) => ({
        code: cells[codeColumn] ?? '',
        sheetRow: rowNumber(cells),
        group: name.trim(),
        date: cells[name]?.trim() ?? '',
      })),
    )
    .map((one, i) => ({ ...one, row: i + 1 }));
}
