import type { ReadSheet } from '#ui/sheets/read-sheets';
import { rowNumber } from './forms-sheet';

/** An assignment of a task group to a user, with the day from which it counts. */
export interface SheetAssignment {
  readonly code: string;
  /** The assignment's number among all, from 1. */
  readonly row: number;
  /** The row's number in the spreadsheet. */
  readonly sheetRow: number;
  readonly group: string;
  /** The day as the cell has it; "" for none. */
  readonly date: string;
}

const codeColumn = 'User_Code';

/**
 * The assignments in a sheet, which has a column for each task group. Columns without any date are
 * left out, so that one can assign only some.
 */
export function assignmentsIn(sheet: ReadSheet | undefined): SheetAssignment[] {
  const rows = sheet?.rows ?? [];
  const [header = []] = sheet?.cells ?? [];
  const groups = [...new Set(header)].filter(
    (name) => name.trim() && name !== codeColumn && rows.some((cells) => cells[name]?.trim()),
  );
  return rows
    .flatMap((cells) =>
      groups.map((name) => ({
        code: cells[codeColumn]?.trim() ?? '',
        sheetRow: rowNumber(cells),
        group: name.trim(),
        date: cells[name]?.trim() ?? '',
      })),
    )
    .map((one, i) => ({ ...one, row: i + 1 }));
}
