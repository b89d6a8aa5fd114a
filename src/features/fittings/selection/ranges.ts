import type { FlatDataRow } from '../data/bom-cal-helper';

/** The ends of a range such as "300-600"; nothing for a text that is none. */
function ends(text = ''): readonly [lower: number, upper: number] | undefined {
  const [, lower, upper] = /^\s*(\d+(?:\.\d+)?)\s*-\s*(\d+(?:\.\d+)?)\s*$/.exec(text) ?? [];
  return lower === undefined ? undefined : [Number(lower), Number(upper)];
}

/** Whether the range holds the value; its ends belong to it. */
export function inRange(range: string | undefined, value: number): boolean {
  const [lower = NaN, upper = NaN] = ends(range) ?? [];
  return lower <= value && value <= upper;
}

/** What a measure may be. */
export interface Bounds {
  readonly lower: number;
  /** Without it there is no limit. */
  readonly upper?: number;
}

/** Whether it is known what the measure may be, and it is that. */
export const isWithin = (value: number | undefined, limits: Bounds | undefined) =>
  value !== undefined &&
  limits !== undefined &&
  limits.lower <= value &&
  value <= (limits.upper ?? Infinity);

/** The smallest and the largest value of all ranges in the column; nothing without a range. */
export function bounds(rows: readonly FlatDataRow[], column: string): Required<Bounds> | undefined {
  const all = rows.flatMap((row) => [ends(row[column])]).filter((one) => one !== undefined);
  if (all.length === 0) return undefined;
  // Too many rows for the arguments of one call.
  return {
    lower: all.reduce((least, [lower]) => Math.min(least, lower), Infinity),
    upper: all.reduce((most, [, upper]) => Math.max(most, upper), -Infinity),
  };
}

/** The rows whose range reaches highest. */
export function widestUpper(rows: readonly FlatDataRow[], column: string): FlatDataRow[] {
  const highest = bounds(rows, column)?.upper;
  return rows.filter((row) => highest !== undefined && ends(row[column])?.[1] === highest);
}
