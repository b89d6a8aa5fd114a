import type { RatingRow } from '#protocol/courses/paths';
import { numberOf } from '#protocol/number-of';
import type { PendingRatingItem } from '#protocol/surveys/feedback';

/**
 * How often each number of stars was given, the highest first. The counts come in that order,
 * whatever they are called. Only if their names are numbers, these tell the stars: JSON has lost
 * their order.
 */
export function starRows({ AveRating, avgRating }: PendingRatingItem): RatingRow[] {
  const counts = Object.entries(AveRating?.[0] ?? {});
  const areNumbered = counts.every(([name]) => /^\d+$/.test(name));
  return counts
    .map(([name, Counts], i) => ({
      AVGRating: avgRating,
      Rating: areNumbered ? Number(name) : counts.length - i,
      Counts: numberOf(Counts),
    }))
    .sort((one, other) => other.Rating - one.Rating);
}
