import { perTenant } from '#demo-server/memory';
import type { Call, Subject } from '#demo-server/world';
import type { RatingRow } from '#protocol/courses/paths';

/** The stars that users have given, by kind and id of the object, then by user id. */
export const starsOf = perTenant(() => new Map<string, Map<number, number>>());

/** Objects that were published since the start, in the same form. They have no earlier ratings. */
export const unratedOf = perTenant(() => new Set<string>());

/** Stars from before the demo began. */
const others = [5, 5, 4, 4, 4, 3];

/** Stores the caller's stars, unless he has given some before, and returns those of everybody. */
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

/** All stars for a learning path. */
export function starsOfPath({ tenant }: Pick<Call, 'tenant'>, id: number) {
  const given = starsOf(tenant).get(`LEARNINGPATH ${id}`);
  const RatingOption = ratingRows([...(given?.values() ?? [])]);
  return { RatingOption, avgRating: RatingOption[0]?.AVGRating };
}

export const ratings: Subject = { users: { 'POST v1/FeedBack/Rating': rate } };
