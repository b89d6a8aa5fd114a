import { textOf } from '#data/reports/report-fields';
import { isOn } from '#protocol/is-on';
import type { PathReportRow } from '#protocol/reports/path-reports';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { CellHook } from '#ui/sheets/sheets';

/** Workbooks keep what the server sent, where grids say "-" for nothing; days are days in both. */
export function sheetColumns(
  columns: readonly GridColumn<PathReportRow>[],
): GridColumn<PathReportRow>[] {
  return columns.map((column) =>
    column.text ? column : { field: column.field, name: column.name ?? column.field },
  );
}

/** In workbooks the second column says "-" for nothing. */
export const dashInSecond: CellHook = (cell, _, column) =>
  column === 1 && ['', '0', 'false'].includes(textOf(cell.value)) ? { ...cell, value: '-' } : cell;

/** The columns that tell of each user type whether it has the path; their total follows. */
const [firstType, lastType] = [1, 4];
const isOfType = (column: number) => column >= firstType && column <= lastType;

const flag = (value: unknown) => (isOn(value) ? 'True' : 'False');

/** What a row of the report on user types says, column by column. The last row has totals. */
export function typeTexts(
  row: PathReportRow,
  columns: readonly string[],
  isTotal: boolean,
): string[] {
  return columns.map((name, i) => (isOfType(i) && !isTotal ? flag(row[name]) : textOf(row[name])));
}

const framed = { align: 'left', borderStyle: 'thin', borderColor: '#000000' } as const;

/** How that report looks in a workbook of which the totals are the row with this number. */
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
