/*
 * Builds a sheet with a row for each session of the given batches below a head of two rows. Cells
 * that count for several rows or columns are spans, and the places they cover are filled with
 * null, so each row keeps seven entries and the columns stay aligned.
 */
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import type { Sheet } from '#ui/sheets/sheets';
import { nameOf } from '../batch-search/batch-grid';

const times = [
  ['Session Name', 'sessionName'],
  ['Session Start Date', 'sessionStartDate'],
  ['Session Start Time', 'sessionStartTime'],
  ['Session End Date', 'sessionEndDate'],
  ['Session End Time', 'sessionEndTime'],
] as const;

type Cells = Sheet['data'][number];

/** The sheet with a row for each session, in which the batch's data are repeated. */
export function sessionSheet(rows: readonly TrainingBatchSearchRow[]): Sheet {
  const head = (value: string, span = {}) => ({
    value,
    fontWeight: 'bold' as const,
    alignVertical: 'center' as const,
    ...span,
  });
  const heads: Cells[] = [
    [
      head('Batch ID', { rowSpan: 2 }),
      head('Batch Name', { rowSpan: 2 }),
      head('Batch Timing', { columnSpan: times.length, align: 'center' }),
      ...times.slice(1).map(() => null),
    ],
    [null, null, ...times.map(([title]) => head(title))],
  ];
  // A batch without sessions adds no row. The cells of a batch stand in the row of its first
  // session and span the others.
  const sessions = rows.flatMap((row) =>
    (row.batchTiming ?? []).map((session, i, { length }): Cells => {
      const span = { rowSpan: length, alignVertical: 'center' as const };
      const batch = [nameOf(row), row.CategoryName ?? ''].map((value) => ({ value, ...span }));
      return [
        ...(i ? [null, null] : batch),
        ...times.map(([, field]) => ({ value: session[field] ?? '' })),
      ];
    }),
  );
  // Titles set the least width: "Session Start Date" has 18 letters, so its column becomes 20 wide
  // even if the dates have only 10.
  const widths = [heads[1] ?? [], ...sessions].reduce<number[]>(
    (widest, cells) => widest.map((width, i) => Math.max(width, lengthOf(cells[i]))),
    ['Batch ID', 'Batch Name', ...times.map(([title]) => title)].map(({ length }) => length),
  );
  return {
    sheet: 'TrainingBatchList',
    data: [...heads, ...sessions],
    columns: widths.map((width) => ({ width: width + 2 })),
  };
}

function lengthOf(cell: Cells[number] | undefined): number {
  const isFilled = typeof cell === 'object' && cell !== null && 'value' in cell;
  return isFilled ? String(cell.value ?? '').length : 0;
}
