import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';

/** How far the path is. */
export interface PathState {
  readonly percent: number;
  readonly hasExpired: boolean;
  /** Whether classroom steps and those without details are left out. */
  readonly isNarrowed: boolean;
}

/** A step's class by its number, as tenants' stylesheets know them; steps left out have none. */
export function stepClasses(
  rows: readonly LearningPathDetailsRow[],
  { hasExpired, isNarrowed, percent }: PathState,
): Map<number, string> {
  const classes = new Map<number, string>();
  let count = rows.length;
  let isPast = false; // whether the current step has been met
  for (const { LP_STEP = '', LP_STEP_NO, StepDetails } of rows) {
    if (isNarrowed && (!StepDetails || LP_STEP.trim().toUpperCase() === 'TMS')) {
      count--;
      continue;
    }
    const number = Number(LP_STEP_NO);
    // Numbers keep the gaps of steps left out, so the last one may pass the count.
    const isCovered = Math.min(100, Math.floor((number / count) * 100)) <= percent;
    const isFirst = number === 1;
    const side = classes.size % 2 ? 'left' : 'right';
    const color = isPast
      ? 'grey_box'
      : isCovered
        ? 'blue_box'
        : isFirst && hasExpired
          ? 'grey_box'
          : 'purple_box';
    const first = isFirst && !hasExpired ? ' m-timeline-1__item--first' : '';
    classes.set(number, `m-timeline-1__item m-timeline-1__item--${side} ${color}${first}`);
    isPast ||= !isCovered;
  }
  return classes;
}
