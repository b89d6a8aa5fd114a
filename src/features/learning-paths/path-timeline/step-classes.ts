import { coversSteps } from '#data/learning-paths/path-steps';
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';

/** The progress of a path. */
export interface PathState {
  readonly percent: number;
  readonly hasExpired: boolean;
  /** Whether trainings and steps without details are left out. */
  readonly isNarrowed: boolean;
}

/**
 * The classes of steps by their numbers, for tenants' stylesheets. Steps that are left out have
 * none.
 */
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
    // Numbers of steps that are left out aren't used again, so the last one may be higher than the
    // count.
    const isCovered = coversSteps(percent, Math.min(number, count), count);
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
