import { perTenant } from '#demo-server/memory';
import type { Call, Subject } from '#demo-server/world';
import type { RatingRow } from '#protocol/courses/paths';

/** Stars by user id, under kind and id of the thing. */
export const starsOf = perTenant(() => new Map<string, Map<number, number>>());

/** What was published since the start, in the same words: only its own learners have rated it. */
export const unratedOf = perTenant(() => new Set<string>());

/** What others thought before anybody tried the demo. */
const others = [5, 5, 4, 4, 4, 3];

/** Gives stars once, or only tells what everybody gave. */
function rate({ account, body, tenant }: Call): RatingRow[] {
  const { ModuleID, ModuleType, OptionID } = body as Record<string, string | number>;
  const thing = `${ModuleType} ${ModuleID}`;
  const given = starsOf(tenant).get(thing) ?? new Map<number, number>();
  const stars = Number(OptionID);
  if (account && stars > 0 && !given.has(account.person.id)) given.set(account.person.id, stars);
  starsOf(tenant).set(thing, given);
  return ratingRows([...given.values()], stars > 0 ? 'SUCCESS' : '', unratedOf(tenant).has(thing));
}

export function ratingRows(own: readonly number[], Response = '', isNew = false): RatingRow[] {
  const all = isNew ? own : [...others, ...own];
  const average = (all.reduce((sum, stars) => sum + stars, 0) / (all.length || 1)).toFixed(1);
  return [5, 4, 3, 2, 1, 0].map((Rating) => ({
    Rating,
    Counts: all.filter((stars) => stars === Rating).length,
    AVGRating: average,
    Response,
  }));
}

/** What everybody thinks of a path. */
export function starsOfPath({ tenant }: Pick<Call, 'tenant'>, id: number) {
  const given = starsOf(tenant).get(`LEARNINGPATH ${id}`);
  const RatingOption = ratingRows([...(given?.values() ?? [])]);
  return { RatingOption, avgRating: RatingOption[0]?.AVGRating };
}

export const ratings: Subject = { users: { 'POST v1/FeedBack/Rating': rate } };
