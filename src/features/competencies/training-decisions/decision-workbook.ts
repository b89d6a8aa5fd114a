import type { LnaReportRow } from '#protocol/competencies/needs-analysis';
import { fieldNames } from '#protocol/field-names';
import { plainValue, type SheetRecord } from '#ui/sheets/report-sheet';
import type { Sheet } from '#ui/sheets/sheets';
import { decisionColumns } from './decision-sheet';

const head = { backgroundColor: '#99cc00', textColor: '#000000' } as const;

/**
 * The rows as a sheet that can be filled in and imported: first the import's columns, then all
 * others.
 */
export function decisionWorkbook(rows: readonly LnaReportRow[]): Sheet {
  const columns = [...new Set([...decisionColumns, ...fieldNames(rows)])];
  return {
    sheet: 'Decisions',
    data: [
      columns.map((value) => ({ ...head, value })),
      ...rows.map((row) => {
        const cells: SheetRecord = { ...row };
        return columns.map((name) => {
          const value = plainValue(cells[name]);
          return value === null ? null : { value };
        });
      }),
    ],
    columns: columns.map(() => ({ width: 24 })),
  };
}
