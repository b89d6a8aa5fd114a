import type { FlatDataRow } from '../data/bom-cal-helper';
import { type Bounds, bounds, inRange, isWithin } from '../selection/ranges';

/** Three measures of a door. Each calculator has its own. */
export interface DoorMeasures {
  readonly a: number | undefined;
  readonly b: number | undefined;
  readonly d: number | undefined;
}

export type Limits = Readonly<Record<keyof DoorMeasures, Bounds | undefined>>;

/** Whether all measures are within their limits. Without known limits they aren't. */
const areWithin = (
  { a, b, d }: DoorMeasures,
  limits: Limits,
): [a: number, b: number, d: number] | undefined =>
  isWithin(a, limits.a) && isWithin(b, limits.b) && isWithin(d, limits.d)
    ? [a ?? 0, b ?? 0, d ?? 0]
    : undefined;

/**
 * The limits for the pivot's distance to the lock side (A) and hinge side (B), and for the door's
 * weight (D).
 */
export const selectorLimits = (rows: readonly FlatDataRow[]): Limits => ({
  a: bounds(rows, 'TowardsLockSide'),
  b: bounds(rows, 'TowardsHingeSide'),
  d: bounds(rows, 'DoorWeight'),
});

/** The articles for a door; undefined while a measure is missing or outside its limits. */
export function findFittings(
  rows: readonly FlatDataRow[],
  measures: DoorMeasures,
): FlatDataRow[] | undefined {
  const [a, b, d] = areWithin(measures, selectorLimits(rows))?.map(Math.ceil) ?? [];
  if (a === undefined || b === undefined || d === undefined) return undefined;
  return rows.filter(
    (row) =>
      inRange(row['DoorWeight'], d) &&
      inRange(row['DoorWidth'], a + b) &&
      inRange(row['TowardsHingeSide'], b) &&
      inRange(row['TowardsLockSide'], a),
  );
}

/**
 * Whether the pivot is too far from the hinge side, compared with its distance to the lock side.
 */
export function isOffCentre(rows: readonly FlatDataRow[], { a, b }: DoorMeasures): boolean {
  return isWithin(a, selectorLimits(rows).a) && (b ?? 0) > (70 * (a ?? 0)) / 100;
}

/**
 * The limits for a door's thickness (A), its width (B), and the pivot's distance to the nearer edge
 * (D).
 */
export const gapLimits = ({ b }: Pick<DoorMeasures, 'b'>): Limits => ({
  a: { lower: 1 },
  b: { lower: 1, upper: 3000 },
  d: b === undefined || b < 2 ? undefined : { lower: 1, upper: b / 2 },
});

/** The gap that the door's corner needs to turn, with 2 mm to spare. */
const gap = (side: number, thickness: number) =>
  (Math.hypot(side, thickness / 2) - side + 2).toFixed(2);

/** The gaps on both sides of a door; undefined while a measure is missing or outside its limits. */
export function findGaps(
  measures: DoorMeasures,
): { readonly D: string; readonly E: string } | undefined {
  const [a, b, d] = areWithin(measures, gapLimits(measures)) ?? [];
  if (a === undefined || b === undefined || d === undefined) return undefined;
  return { D: gap(d, a), E: gap(b - d, a) };
}
