import type { Say } from '#core/say';
import { textOf } from '#data/reports/report-fields';
import { cellOf } from './list-sheet';
import type { Sheet } from './sheets';

/** A row of a sheet: its values by the columns' names. */
export type SheetRecord = Readonly<Record<string, unknown>>;

const head = {
  backgroundColor: '#FFFF00',
  borderStyle: 'thin',
} as const;
const width = 20;

/** Records below a marked header. Deleted ones, of which `isDeleted` says "Y", are struck through. */
export function reportSheet(
  sheet: string,
  rows: readonly SheetRecord[],
  header: readonly string[],
  say: Say = (name) => name,
): Sheet {
  return {
    sheet,
    data: [
      header.map((name) => ({ ...head, value: say(name) })),
      ...rows.map((row) => {
        const look = row['isDeleted'] === 'Y' ? struckThrough : {};
        return header.map((name) => {
          const value = row[name];
          const cell = cellOf(value instanceof Date ? value : plainValue(value));
          return cell && { ...look, ...cell };
        });
      }),
      [],
    ],
    columns: header.map(() => ({ width })),
  };
}

const struckThrough = { textDecoration: { strikethrough: true } } as const;

/** Texts and numbers stay what they are. */
export function plainValue(value: unknown): string | number | null {
  return typeof value === 'number' ? value : textOf(value) || null;
}
