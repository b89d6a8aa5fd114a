import { type Progress, readStatus } from '#data/courses/status';
import { dayFirst, yearFirst } from '#protocol/dates';
import type { CourseRecord } from '#protocol/courses/paths';
import type { ListDifferences } from './courses-edition';

export const levels = ['Beginner', 'Intermediate', 'Advanced'] as const;
/** In the order of their counts. */
const statuses = ['open', 'begun', 'done'] as const;
export type Level = (typeof levels)[number];
export type SortKey = 'ALHABETIC' | 'LATESTADDEDCOURSE';

/** How a learner narrows topics and courses. "all" narrows nothing. */
export interface CourseFilters {
  /** With none chosen the level isn't looked at; else courses without a level don't show. */
  readonly level: readonly Level[];
  readonly availability: 'all' | 'available' | 'expired';
  readonly duty: 'all' | 'mandatory' | 'optional';
  /** With none chosen all show. */
  readonly status: readonly Progress[];
  readonly sort: SortKey;
}

/** What is chosen beside the status. */
export type Filter = Exclude<keyof CourseFilters, 'status'>;

export const noFilters: CourseFilters = {
  level: levels,
  availability: 'all',
  duty: 'all',
  status: [],
  sort: 'ALHABETIC',
};
/** Shows whatever there is. */
export const everything: CourseFilters = { ...noFilters, level: [] };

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

/** Each edition saves only what it can filter by. */
export function saveFilters(
  { availability, duty, level, sort, status }: CourseFilters,
  { countsEquivalent, courseFilters }: ListDifferences,
): string {
  const hasDuty = courseFilters.includes('duty');
  const [open, begun, done] = statuses.map((one) => status.includes(one));
  const saved: SavedFilters = {
    notAttempt: open ? 'NotStarted' : '',
    failed: begun ? 'In Progress' : '',
    passed: done ? 'Completed' : '',
    equivalent: countsEquivalent ? (done ? 'Equivalent Completed' : '') : undefined,
    beginner_level_filter: level.includes('Beginner'),
    intermediate_level_filter: level.includes('Intermediate'),
    advanced_level_filter: level.includes('Advanced'),
    availability_filter: availability !== 'expired',
    expired_filter: availability !== 'available',
    mandatory_filter: hasDuty ? duty !== 'optional' : undefined,
    nonmandatory_filter: hasDuty ? duty !== 'mandatory' : undefined,
    sortby_filter: sort,
    isNotStarted: open,
    isfailed: begun,
    isCompleted: done,
  };
  return JSON.stringify(saved);
}

/** Other editions save fewer fields; what is missing or unreadable narrows nothing. */
export function readFilters(text: string): CourseFilters {
  let saved: SavedFilters;
  try {
    saved = Object(JSON.parse(text)) as SavedFilters;
  } catch {
    return noFilters;
  }
  const pair = <One, Other>(one = true, other = true, is: readonly [One, Other]) =>
    one === other ? 'all' : one ? is[0] : is[1];
  const on = [
    saved.beginner_level_filter ?? true,
    saved.intermediate_level_filter ?? true,
    saved.advanced_level_filter ?? true,
  ];
  const chosen = [saved.isNotStarted, saved.isfailed, saved.isCompleted];
  return {
    level: levels.filter((_, i) => on[i]),
    availability: pair(saved.availability_filter, saved.expired_filter, ['available', 'expired']),
    duty: pair(saved.mandatory_filter, saved.nonmandatory_filter, ['mandatory', 'optional']),
    status: statuses.filter((_, i) => chosen[i]),
    sort: saved.sortby_filter === 'LATESTADDEDCOURSE' ? 'LATESTADDEDCOURSE' : 'ALHABETIC',
  };
}

export function isExpired({ IsCourseExpired = '' }: CourseRecord): boolean {
  return IsCourseExpired.toLowerCase() === 'yes';
}

/** All filters but the status, which only the list itself obeys. */
export function narrowCourses(
  courses: readonly CourseRecord[],
  { availability, duty, level }: CourseFilters,
): CourseRecord[] {
  return courses.filter((course) => {
    if (level.length && !level.some((one) => one === course.courseLevel)) return false;
    if (availability !== 'all' && isExpired(course) !== (availability === 'expired')) return false;
    return duty === 'all' || (Number(course.courseMandatory) === 1) === (duty === 'mandatory');
  });
}

export type StatusCounts = Readonly<Record<'open' | 'begun' | 'done', number>>;

export function countByStatus(
  courses: readonly CourseRecord[],
  countsEquivalent: boolean,
): StatusCounts {
  const counts = { open: 0, begun: 0, done: 0 };
  for (const { courseStatus } of courses) {
    const { progress } = readStatus(courseStatus, countsEquivalent);
    if (progress && progress !== 'missed') counts[progress]++;
  }
  return counts;
}

export function withStatus(
  courses: readonly CourseRecord[],
  chosen: readonly Progress[],
  countsEquivalent: boolean,
): readonly CourseRecord[] {
  if (!chosen.length) return courses;
  return courses.filter(({ courseStatus }) => {
    const { progress } = readStatus(courseStatus, countsEquivalent);
    return progress !== null && chosen.includes(progress);
  });
}

/** A number that grows with time; 0 for no day. Servers write days in two orders. */
export function dayNumber(date: string | null | undefined): number {
  return (dayFirst(date) ?? yearFirst(date))?.getTime() ?? 0;
}

const byName = new Intl.Collator(undefined, { sensitivity: 'base', numeric: true });

/** Equal ones keep their order; the newest stand first. */
export function sortBy<Row>(
  rows: readonly Row[],
  sort: SortKey,
  nameOf: (row: Row) => string,
  dayOf: (row: Row) => number,
): Row[] {
  return sort === 'ALHABETIC'
    ? [...rows].sort((a, b) => byName.compare(nameOf(a), nameOf(b)))
    : [...rows].sort((a, b) => dayOf(b) - dayOf(a));
}
