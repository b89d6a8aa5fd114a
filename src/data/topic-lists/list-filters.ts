import { pageLanguage } from '#core/day-text';
import { dayFirst, yearFirst } from '#protocol/dates';
import { type Progress, readStatus } from '../courses/status';

export const levels = ['Beginner', 'Intermediate', 'Advanced'] as const;
export type Level = (typeof levels)[number];
/** What each of the service's words reads as. */
export const levelTexts: Readonly<Record<Level, string>> = {
  Beginner: 'LEVEL_BEGINNER',
  Intermediate: 'LEVEL_INTERMEDIATE',
  Advanced: 'LEVEL_ADVANCED',
};
export type SortKey = 'ALHABETIC' | 'LATESTADDEDCOURSE';

/** What a list's filters read of its rows. */
export interface RowReader<Row> {
  readonly statusOf: (row: Row) => string | undefined;
  readonly isExpired: (row: Row) => boolean;
  readonly isMandatory: (row: Row) => boolean;
  readonly levelOf?: (row: Row) => string | undefined;
}

/** How a learner narrows topics and what lies in them. "all" narrows nothing. */
export interface ListFilters {
  /** The chosen levels. With none, every row shows; otherwise rows without a level don't. */
  readonly level: readonly Level[];
  readonly availability: 'all' | 'available' | 'expired';
  readonly duty: 'all' | 'mandatory' | 'optional';
  /** The chosen status words; with none, every row shows. */
  readonly status: readonly Progress[];
  readonly sort: SortKey;
}

/** What is chosen beside the status. */
export type Filter = Exclude<keyof ListFilters, 'status'>;

export const noFilters: ListFilters = {
  level: levels,
  availability: 'all',
  duty: 'all',
  status: [],
  sort: 'ALHABETIC',
};
/** Filters that hide nothing. */
export const everything: ListFilters = { ...noFilters, level: [] };

/** What the session keeps of the filters between topic list and course list. */
interface SavedFilters {
  readonly notAttempt?: string;
  readonly failed?: string;
  readonly passed?: string;
  readonly equivalent?: string;
  readonly beginner_level_filter?: boolean;
  readonly intermediate_level_filter?: boolean;
  readonly advanced_level_filter?: boolean;
  readonly availability_filter?: boolean;
  readonly expired_filter?: boolean;
  readonly mandatory_filter?: boolean;
  readonly nonmandatory_filter?: boolean;
  readonly sortby_filter?: string;
  readonly isNotStarted?: boolean;
  readonly isfailed?: boolean;
  readonly isCompleted?: boolean;
}

/** How a module and its editions save filters. */
export interface SavedForm {
  /** The status boxes in their order, each with the server's word. */
  readonly boxes: readonly [StatusBox, StatusBox, StatusBox];
  readonly hasEquivalent: boolean;
  readonly hasDuty: boolean;
}
type StatusBox = readonly [Progress, string];

/** Each edition saves only what it can filter by. */
export function saveFilters(
  { availability, duty, level, sort, status }: ListFilters,
  { boxes, hasDuty, hasEquivalent }: SavedForm,
): string {
  const [open, middle, done] = boxes.map(([one]) => status.includes(one));
  const [notAttempt, failed, passed] = boxes.map(([one, word]) =>
    status.includes(one) ? word : '',
  );
  const saved: SavedFilters = {
    notAttempt,
    failed,
    passed,
    equivalent: hasEquivalent ? (done ? 'Equivalent Completed' : '') : undefined,
    beginner_level_filter: level.includes('Beginner'),
    intermediate_level_filter: level.includes('Intermediate'),
    advanced_level_filter: level.includes('Advanced'),
    availability_filter: availability !== 'expired',
    expired_filter: availability !== 'available',
    mandatory_filter: hasDuty ? duty !== 'optional' : undefined,
    nonmandatory_filter: hasDuty ? duty !== 'mandatory' : undefined,
    sortby_filter: sort,
    isNotStarted: open,
    isfailed: middle,
    isCompleted: done,
  };
  return JSON.stringify(saved);
}

/** Other editions save fewer fields: what is missing is off. */
export function readFilters(text: string, { boxes }: SavedForm): ListFilters {
  let saved: SavedFilters | null;
  try {
    saved = JSON.parse(text) as SavedFilters | null;
  } catch {
    return noFilters;
  }
  if (!saved) return noFilters;
  const pair = <One, Other>(one = false, other = false, is: readonly [One, Other]) =>
    one === other ? 'all' : one ? is[0] : is[1];
  const on = [
    saved.beginner_level_filter,
    saved.intermediate_level_filter,
    saved.advanced_level_filter,
  ];
  const chosen = [saved.isNotStarted, saved.isfailed, saved.isCompleted];
  return {
    level: levels.filter((_, i) => on[i]),
    availability: pair(saved.availability_filter, saved.expired_filter, ['available', 'expired']),
    duty: pair(saved.mandatory_filter, saved.nonmandatory_filter, ['mandatory', 'optional']),
    status: boxes.flatMap(([one], i) => (chosen[i] ? one : [])),
    sort: saved.sortby_filter === 'LATESTADDEDCOURSE' ? 'LATESTADDEDCOURSE' : 'ALHABETIC',
  };
}

/** The rows that the filters leave, without that for the status, which the list applies itself. */
export function narrowRows<Row>(
  rows: readonly Row[],
  { availability, duty, level }: ListFilters,
  { isExpired, isMandatory, levelOf }: RowReader<Row>,
): Row[] {
  return rows.filter((row) => {
    if (levelOf && level.length && !level.some((one) => one === levelOf(row))) return false;
    if (availability !== 'all' && isExpired(row) !== (availability === 'expired')) return false;
    return duty === 'all' || isMandatory(row) === (duty === 'mandatory');
  });
}

export type StatusCounts = Readonly<Record<Progress, number>>;

export function countByStatus<Row>(
  rows: readonly Row[],
  { statusOf }: Pick<RowReader<Row>, 'statusOf'>,
  countsEquivalent: boolean,
): StatusCounts {
  const counts = { open: 0, begun: 0, done: 0, missed: 0 };
  for (const row of rows) {
    const { progress } = readStatus(statusOf(row), countsEquivalent);
    if (progress) counts[progress]++;
  }
  return counts;
}

export function withStatus<Row>(
  rows: readonly Row[],
  chosen: readonly Progress[],
  { statusOf }: Pick<RowReader<Row>, 'statusOf'>,
  countsEquivalent: boolean,
): readonly Row[] {
  if (!chosen.length) return rows;
  return rows.filter((row) => {
    const { progress } = readStatus(statusOf(row), countsEquivalent);
    return progress !== null && chosen.includes(progress);
  });
}

/** A number that grows with time; 0 for no day. Servers write days in two orders. */
export function dayNumber(date: string | null | undefined): number {
  return (dayFirst(date) ?? yearFirst(date))?.getTime() ?? 0;
}

/** Compares names in the order of the language. */
const namesIn = (language: string) =>
  new Intl.Collator(language, { sensitivity: 'base', numeric: true });

/** Sorts rows by name, or the newest first. Equal ones keep their order. */
export function sortBy<Row>(
  rows: readonly Row[],
  sort: SortKey,
  nameOf: (row: Row) => string,
  dayOf: (row: Row) => number,
): Row[] {
  if (sort !== 'ALHABETIC') {
    const days = rows.map((row) => ({ row, day: dayOf(row) })); // each is read once
    return days.sort((a, b) => b.day - a.day).map(({ row }) => row);
  }
  const names = namesIn(pageLanguage());
  return [...rows].sort((a, b) => names.compare(nameOf(a), nameOf(b)));
}
