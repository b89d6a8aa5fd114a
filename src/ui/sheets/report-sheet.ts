import type { Say } from '#core/say';
import { textOf } from '#data/reports/report-fields';
import { yearFirst } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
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
        const look = isOn(row['isDeleted']) ? struckThrough : {};
        return header.map((name) => {
          const cell = cellOf(momentIn(row[name]) ?? plainValue(row[name]));
          return cell && { ...look, ...cell };
        });
      }),
      [],
    ],
    columns: header.map(() => ({ width })),
  };
}

/** Sent moments are texts such as "2026-03-09T08:00:00", by which no spreadsheet sorts or filters. */
function momentIn(value: unknown): Date | undefined {
  if (value instanceof Date) return value;
  const isSent = typeof value === 'string' && /^(?!1900)\d{4}-\d\d-\d\dT[\d:.]+Z?$/.test(value);
  return isSent ? yearFirst(value) : undefined;
}

const struckThrough = { textDecoration: { strikethrough: true } } as const;

/** Texts and numbers stay what they are. */
export function plainValue(value: unknown): string | number | null {
  return typeof value === 'number' ? value : textOf(value) || null;
}
