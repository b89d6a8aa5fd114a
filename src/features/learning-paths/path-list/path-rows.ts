/*
 * Turns the rows of a path list into the learner's progress, the counts for each status and the
 * filtered, sorted list. Counting and filtering read a row through the same function, so with the
 * same countsEquivalent a row counted as begun also passes a filter for begun. Nothing is kept
 * between calls, and the given array stays in its order.
 */
import type { Progress } from '#data/courses/status';
import { isDoneByAnother } from '#data/learning-paths/done-by-another';
import { availabilityOf, lastDay } from '#data/learning-paths/path-expiry';
import type { ListFilters, StatusCounts } from '#data/topic-lists/list-filters';
import type { LearningPathListRow } from '#protocol/learning-paths/paths';

/** The learner's progress in a path; undefined for an invalid percentage. */
export function progressOf(
  row: LearningPathListRow,
  countsEquivalent: boolean,
): Progress | undefined {
  const share = Number(row.percentage);
  // Completion through another path outweighs the percentage, even an unreadable one, so it is
  // tested first.
  if (share === 100 || (countsEquivalent && isDoneByAnother(row))) return 'done';
  if (share === 0) return 'open';
  // NaN fails both comparisons, so a percentage that isn't a number ends as undefined, just like
  // -5 or 120.
  return share > 0 && share < 100 ? 'begun' : undefined;
}

export function countPaths(
  rows: readonly LearningPathListRow[],
  countsEquivalent: boolean,
): StatusCounts {
  // The count of missed stays 0, since progressOf never gives that status.
  const counts = { open: 0, begun: 0, done: 0, missed: 0 };
  for (const row of rows) {
    const progress = progressOf(row, countsEquivalent);
    if (progress) counts[progress]++;
  }
  return counts;
}

/** The rows that pass the filters, sorted by name or last day. */
export function choosePaths(
  rows: readonly LearningPathListRow[],
  { availability, sort, status }: ListFilters,
  countsEquivalent: boolean,
): LearningPathListRow[] {
  const keyed = rows
    .filter((row) => {
      const progress = progressOf(row, countsEquivalent);
      // An empty status list lets each row through; otherwise a row without valid progress is
      // dropped.
      if (status.length && !(progress && status.includes(progress))) return false;
      return availability === 'all' || availabilityOf(row.ExpiryDate) === availability;
    })
    .map((row) => ({ row, key: sort === 'ALHABETIC' ? nameKey(row) : dayKey(row) }));
  keyed.sort((a, b) => (a.key < b.key ? -1 : a.key > b.key ? 1 : 0));
  return keyed.map(({ row }) => row);
}

function nameKey({ LearningPath_Name = '' }: LearningPathListRow): string {
  return LearningPath_Name.toLowerCase();
}

/**
 * The key for each sort other than 'ALHABETIC'. Without a last day it is Infinity, which puts the
 * path behind the dated ones.
 */
function dayKey({ ExpiryDate }: LearningPathListRow): number {
  const day = lastDay(ExpiryDate);
  return day instanceof Date ? day.getTime() : Infinity;
}
