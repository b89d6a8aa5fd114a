import type { RatingCounts, RatingRow } from '#protocol/courses/paths';

/** What others gave, from five stars down, out of a record's counts. */
export function ratingRows(
  counts: Partial<RatingCounts> | readonly Partial<RatingCounts>[] | null | undefined,
  AVGRating?: number | string,
): RatingRow[] {
  const [first] = [counts].flat();
  return ([5, 4, 3, 2, 1] as const).map((Rating) => ({
    Rating,
    Counts: first?.[`rating_${Rating}`] ?? 0,
    AVGRating,
  }));
}
