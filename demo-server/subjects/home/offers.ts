/*
 * Builds the portal's lists of courses and learning paths. Each route hands `list` a function that
 * gives all rows in their final order, and `list` then cuts out the requested page, so sorting
 * sees every row. Only the recommended list contains courses; the others hold learning paths
 * alone.
 */
import { offeredCourses } from '#demo-server/subjects/courses/courses';
import { pathRows } from '#demo-server/subjects/learning-paths/learning-paths';
import { lastOpened, viewsOf } from '#demo-server/subjects/learning-paths/opened-paths';
import type { Call, Subject } from '#demo-server/world';
import type { OfferRow } from '#protocol/home/home-boxes';
import { b2cIndex } from '#protocol/home/paths';

type Path = OfferRow & { readonly REF_LP_ID: number };

/** The learner's paths with everybody's stars. */
function paths(call: Call): Path[] {
  return pathRows(call).map(({ avgRating, ExpiryDate, LearningPath_Name, REF_LP_ID }) => ({
    avgRating: avgRating ?? undefined,
    ExpiryDate,
    LearningPath_Name,
    REF_LP_ID,
  }));
}

/** The paths with a number above 0, the highest first. */
function highest(rows: readonly Path[], count: (row: Path) => number): Path[] {
  // Unrated paths have a `count` of NaN, which isn't above 0. They must go before the sort, as
  // comparing with NaN gives no usable order.
  return rows.filter((row) => count(row) > 0).toSorted((a, b) => count(b) - count(a));
}

function recommended(call: Call): OfferRow[] {
  // Courses borrow the field for a path's name, but carry `LP_COURSEID` where paths carry
  // `REF_LP_ID`.
  const courses = offeredCourses(call).courses.map(({ avgRating, id, name, topicId }) => ({
    avgRating,
    LearningPath_Name: name,
    LP_COURSEID: id,
    LP_CATEGORYID: topicId,
  }));
  return [...courses, ...paths(call)];
}

const list = (rows: (call: Call) => readonly OfferRow[]) => (call: Call) => {
  // A start of 10 and a count of 5 give rows 10 to 14; without a count the page is empty.
  const start = Number(call.query.get('StartIndex'));
  return rows(call).slice(start, start + Number(call.query.get('Count')));
};

/** The lists on the portal's home page. */
export const offers: Subject = {
  users: {
    [`GET ${b2cIndex.recommended}`]: list(recommended),
    [`GET ${b2cIndex.mostViewed}`]: list((call) =>
      highest(paths(call), ({ REF_LP_ID }) => viewsOf(call, REF_LP_ID)),
    ),
    [`GET ${b2cIndex.mostRated}`]: list((call) =>
      highest(paths(call), ({ avgRating }) => Number(avgRating)),
    ),
    [`GET ${b2cIndex.recentAdded}`]: list((call) =>
      paths(call).toSorted((one, other) => other.REF_LP_ID - one.REF_LP_ID),
    ),
    [`GET ${b2cIndex.recentAccessed}`]: list((call) => {
      // The order comes from `lastOpened`. Ids that are no longer among the caller's paths are
      // passed over.
      const all = paths(call);
      return lastOpened(call).flatMap((id) => all.filter(({ REF_LP_ID }) => REF_LP_ID === id));
    }),
  },
};
