/*
 * Prepares rows of a search reply for display. `foldPaths` gathers step rows into one entry for
 * each learning path and keeps the steps whose details hold the word; `sortByDay` orders sessions
 * and puts a heading on the first of each day. Both return new arrays and leave the given rows as
 * they are.
 */
import { writtenDay } from '#core/day-text';
import { readStepDetails } from '#data/learning-paths/step-details';
import { yearOrDayFirst } from '#protocol/dates';
import type { FoundStep, FoundStepDetails, FoundTraining } from '#protocol/home/search';

/** A learning path with the steps that the search has found. */
export interface FoundPath {
  readonly REF_LP_ID: FoundStep['REF_LP_ID'];
  readonly LearningPath_Name: string;
  readonly Description?: string;
  readonly steps: readonly FoundStepDetails[];
}

export function foldPaths(rows: readonly FoundStep[], word: string): FoundPath[] {
  const paths = new Map<string, FoundStep[]>();
  for (const row of rows) {
    const key = String(row.REF_LP_ID);
    // A `Map` keeps the order of insertion, so paths appear in the order of their first rows.
    paths.set(key, [...(paths.get(key) ?? []), row]);
  }
  return [...paths.values()].flatMap((own) => {
    const [first] = own;
    if (!first) return [];
    const steps = new Map<string, readonly FoundStepDetails[]>();
    for (const { Ref_Step_ID, StepDetails } of own) {
      const details = readStepDetails(StepDetails) as readonly FoundStepDetails[];
      const isKnown = steps.has(String(Ref_Step_ID));
      // A step becomes known only once its details hold the word. A repeated row can therefore
      // still supply the match, but after a match further rows of that step are ignored.
      if (!isKnown && holds(details, word.toUpperCase())) steps.set(String(Ref_Step_ID), details);
    }
    const { Description, LearningPath_Name, REF_LP_ID } = first;
    // A path without a matching step stays in the list, with empty `steps`.
    return { REF_LP_ID, LearningPath_Name, Description, steps: [...steps.values()].flat() };
  });
}

/** Whether one of the values contains the word. Names of fields don't count. */
function holds(value: unknown, word: string): boolean {
  if (typeof value === 'object' && value !== null) {
    return Object.values(value).some((one) => holds(one, word));
  }
  return ['number', 'string'].includes(typeof value) && String(value).toUpperCase().includes(word);
}

/** A date in another form, such as "12/25/2026" or "25 Dec 2026". */
function otherwise(text: string): Date | undefined {
  const found = new Date(text);
  return Number.isNaN(found.getTime()) ? undefined : found;
}

/** Sessions by day, earliest first. The first of each day has a `heading`. */
export function sortByDay(
  rows: readonly FoundTraining[],
  field: 'SessionStartDate' | 'start',
): (FoundTraining & { readonly heading: string })[] {
  const dated = rows.map((row) => {
    const text = row[field] ?? '';
    // The day-first reading has priority: "02/01/2027" is 2 January. Only text that it can't read,
    // such as "12/25/2026", goes to `otherwise`.
    const start = yearOrDayFirst(text) ?? otherwise(text);
    const day = start ? writtenDay(start) : text;
    return { row, day, time: start?.getTime() ?? Infinity };
  });
  // Equal times are caught first because Infinity minus Infinity is NaN. Rows without a date thus
  // come last, in their given order.
  return dated
    .sort((a, b) => (a.time === b.time ? 0 : a.time - b.time))
    .map(({ day, row }, i, all) => ({ ...row, heading: day === all[i - 1]?.day ? '' : day }));
}
