import { textOf } from '#data/reports/report-fields';
import { isOn } from '#protocol/is-on';
import type { PathReportRow } from '#protocol/reports/path-reports';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { CellHook } from '#ui/sheets/sheets';

/**
 * The columns for a workbook. Empty cells stay empty, where lists show "-", and dates are written
 * as in the list.
 */
export function sheetColumns(
  columns: readonly GridColumn<PathReportRow>[],
): GridColumn<PathReportRow>[] {
  return columns.map((column) =>
    column.text ? column : { field: column.field, name: column.name ?? column.field },
  );
}

/** Writes "-" into empty cells of a workbook's second column. */
export const dashInSecond: CellHook = (cell, _, column) =>
  column === 1 && ['', '0', 'false'].includes(textOf(cell.value)) ? { ...cell, value: '-' } : cell;

/** The columns that say which types of users have the path. Their total follows. */
const [firstType, lastType] = [1, 4];
const isOfType = (column: number) => column >= firstType && column <= lastType;

const flag = (value: unknown) => (isOn(value) ? 'True' : 'False');

/** The texts of a row in the report by types of users. The last row has totals. */
export function typeTexts(
  row: PathReportRow,
  columns: readonly string[],
  isTotal: boolean,
): string[] {
  return columns.map((name, i) => (isOfType(i) && !isTotal ? flag(row[name]) : textOf(row[name])));
}

const framed = { align: 'left', borderStyle: 'thin', borderColor: '#000000' } as const;

/**
 * The look of that report's cells in a workbook. `totalRow` is the number of the row with totals.
 */
export function typeCells(totalRow: number): CellHook {
  return (cell, row, column) => {
    const { fontWeight: _, ...plain } = cell;
    const isWhole = row === 0 || row === totalRow;
    return {
      ...plain,
      ...framed,
      ...(isOfType(column) && !isWhole && { value: flag(cell.value) }),
      ...((isWhole || column === lastType + 1) && { fontWeight: 'bold' }),
    };
  };
}
