import type { Say } from '#core/say';
import {
  cellValue,
  type CellValue,
  type GridColumn,
  hasText,
  wholeTitle,
} from '../admin-grid/grid-rows';
import type { Sheet } from './sheets';

/** The user's order of a day, by the number in his record. */
const dayFormats: Readonly<Record<string, string>> = { 2: 'yyyy/mm/dd', 3: 'mm/dd/yyyy' };
const widest = 60;

/**
 * Rows as a sheet with a bold head, to add up and to sort: numbers and days stay such, all else is
 * text, so that "00123" keeps its zeros.
 */
export function listSheet<Row>(
  sheet: string,
  rows: readonly Row[],
  columns: readonly GridColumn<Row>[],
  say: Say,
  dayOrder: string,
): Sheet {
  const shown = columns.filter(hasText);
  const heads = shown.map((column) => wholeTitle(column, say));
  const cells = rows.map((row) => shown.map((column) => cellOf(cellValue(row, column), dayOrder)));
  const widths = heads.map((head, i) =>
    cells.reduce((most, row) => Math.max(most, textOf(row[i]).length), head.length),
  );
  return {
    sheet,
    data: [heads.map((value) => ({ value, fontWeight: 'bold' as const })), ...cells],
    columns: widths.map((width) => ({ width: Math.min(width, widest) + 2 })),
  };
}

interface Cell {
  readonly value: string | number | Date;
  readonly format?: string;
}

/** A value as sheets know it. */
export function cellOf(value: CellValue, dayOrder = ''): Cell | null {
  if (value === null || value === undefined || value === '') return null;
  if (!(value instanceof Date)) return { value: typeof value === 'number' ? value : String(value) };
  // Sheets know no time zones: they keep what the clock shows here.
  const shown = new Date(value.getTime() - value.getTimezoneOffset() * 60_000);
  const hasTime = shown.getTime() % 86_400_000 !== 0;
  const day = dayFormats[dayOrder] ?? 'dd/mm/yyyy';
  return { value: shown, format: hasTime ? `${day} hh:mm` : day };
}

function textOf(cell: Cell | null | undefined): string {
  return cell?.format ?? String(cell?.value ?? '');
}
