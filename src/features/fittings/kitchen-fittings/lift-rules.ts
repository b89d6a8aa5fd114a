import { BomCalHelper, codeOf, type FlatDataRow } from '../data/bom-cal-helper';
import { type Bounds, bounds, inRange, isWithin, widestUpper } from '../selection/ranges';

/** The measures of a door that opens upwards. */
export interface LiftMeasures {
  /** The rows that fit the answers; undefined until all are given. */
  readonly rows: readonly FlatDataRow[] | undefined;
  readonly height: number | undefined;
  readonly weight: number | undefined;
}

export const areSame = (one: LiftMeasures, other: LiftMeasures) =>
  one.rows === other.rows && one.height === other.height && one.weight === other.weight;

/** The found articles; undefined if there was no search. */
type Articles = readonly FlatDataRow[] | undefined;

interface LiftRule {
  /** The column that is compared: the weight, or the power factor, which is weight times height. */
  readonly column: 'CabinetWeight' | 'Powerfactor';
  /** When a weight outside its limits finds nothing: always, or only if it was changed last. */
  readonly limited?: 'always' | 'weight';
}

const rules: Readonly<Record<string, LiftRule>> = {
  VW: { column: 'Powerfactor' },
  VN: { column: 'CabinetWeight', limited: 'always' },
  VP: { column: 'CabinetWeight', limited: 'always' },
  'RQ-ALTO': { column: 'Powerfactor', limited: 'always' },
  'RQ-BASE': { column: 'Powerfactor', limited: 'weight' },
  'RQ-MINI': { column: 'Powerfactor', limited: 'weight' },
};
const applications = ['WOOD', 'NARROWALUMINIUM', 'WIDEALUMINIUM'];

/** The codes of all topics that have this calculator. */
export const liftCodes = Object.keys(rules).flatMap((system) =>
  applications.map((application) => system + application),
);

/** The system in a topic's name, which is its first word: "RQ-MINI Wood". */
export const systemOf = (name: string) => name.trim().toUpperCase().split(/\s+/)[0] ?? '';

const glasses: Readonly<Record<string, readonly string[]>> = {
  NARROW: ['NARROWALUMINIUMGLASS'],
  WIDE: ['WIDEALUMINIUM', 'WIDEALUMINIUMGLASS'],
};

/** The rows for the kind of door that a topic's name ends with. */
export function rowsFor(name: string, rows: readonly FlatDataRow[]): FlatDataRow[] {
  const [application, kind = ''] = name.trim().toUpperCase().split(/\s+/).reverse();
  return rows.filter(
    ({ Application = '', AluminiumGlassType = '' }) =>
      Application.toUpperCase() === application &&
      (application !== 'ALUMINIUM' || glasses[kind]?.includes(codeOf(AluminiumGlassType))),
  );
}

/** The limits for the weight at this height; undefined for a system that has none. */
export function weightLimits(
  system: string,
  { rows = [], height }: Omit<LiftMeasures, 'weight'>,
): Bounds | undefined {
  if (!rules[system]?.limited || height === undefined) return undefined;
  return bounds(
    rows.filter(({ CabinetHeight }) => inRange(CabinetHeight, height)),
    'CabinetWeight',
  );
}

/**
 * The strongest fitting for the measures. While one of them is missing, the earlier result stays.
 */
export function findLift(
  system: string,
  measures: LiftMeasures,
  earlier?: { readonly source: LiftMeasures; readonly value: Articles },
): Articles {
  const { rows, height, weight } = measures;
  const rule = rules[system];
  const before = earlier?.source.rows === rows ? earlier : undefined;
  if (!rows || !rule) return undefined;
  const isLimited =
    rule.limited === 'always' || (rule.limited === 'weight' && weight !== before?.source.weight);
  if (isLimited && !isWithin(weight, weightLimits(system, measures))) return undefined;
  if (height === undefined || weight === undefined) return before?.value;
  // Rounded, since 8.2 × 300 would be 2459.9999999999995 and not belong to "2460-5000".
  const load = rule.column === 'Powerfactor' ? Number((weight * height).toPrecision(12)) : weight;
  const fitting = rows.filter(
    (row) => inRange(row['CabinetHeight'], height) && inRange(row[rule.column], load),
  );
  return BomCalHelper.getDuplicateValueMerge(widestUpper(fitting, rule.column));
}
