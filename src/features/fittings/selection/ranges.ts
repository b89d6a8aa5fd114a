import type { FlatDataRow } from '../data/bom-cal-helper';

/** The lower and upper end of a range such as "300-600"; undefined if the text is no range. */
function ends(text = ''): readonly [lower: number, upper: number] | undefined {
  const [, lower, upper] = /^\s*(\d+(?:\.\d+)?)\s*-\s*(\d+(?:\.\d+)?)\s*$/.exec(text) ?? [];
  return lower === undefined ? undefined : [Number(lower), Number(upper)];
}

/** Whether a range contains the value. Both ends belong to it. */
export function inRange(range: string | undefined, value: number): boolean {
  const [lower = NaN, upper = NaN] = ends(range) ?? [];
  return lower <= value && value <= upper;
}

/** The limits for a measure. */
export interface Bounds {
  readonly lower: number;
  /** The upper limit; missing if there is none. */
  readonly upper?: number;
}

/** Whether a measure is within known limits. */
export const isWithin = (value: number | undefined, limits: Bounds | undefined) =>
  value !== undefined &&
  limits !== undefined &&
  limits.lower <= value &&
  value <= (limits.upper ?? Infinity);

/** The smallest and largest value in the ranges of a column; undefined if there are none. */
export function bounds(rows: readonly FlatDataRow[], column: string): Required<Bounds> | undefined {
  const all = rows.flatMap((row) => [ends(row[column])]).filter((one) => one !== undefined);
  if (all.length === 0) return undefined;
  // There are too many rows for `Math.min` and `Math.max` at once.
  return {
    lower: all.reduce((least, [lower]) => Math.min(least, lower), Infinity),
    upper: all.reduce((most, [, upper]) => Math.max(most, upper), -Infinity),
  };
}

/** The rows whose ranges have the highest upper end. */
export function widestUpper(rows: readonly FlatDataRow[], column: string): FlatDataRow[] {
  const highest = bounds(rows, column)?.upper;
  return rows.filter((row) => highest !== undefined && ends(row[column])?.[1] === highest);
}
