const written = (value: unknown) =>
  JSON.stringify(value, (_, part: unknown) =>
    part instanceof Set || part instanceof Map ? [...part] : part,
  );
const isSame = (one: unknown, other: unknown) =>
  !(one instanceof File) && written(one) === written(other);

/** Ticks one by one: those set here are added at the end, those taken here go. */
function ticksOver(
  own: ReadonlySet<unknown>,
  before: ReadonlySet<unknown>,
  now: ReadonlySet<unknown>,
): ReadonlySet<unknown> {
  const kept = [...now].filter((one) => own.has(one) || !before.has(one));
  return new Set([...kept, ...[...own].filter((one) => !before.has(one))]);
}

/**
 * What a save sends of a record that colleagues may have changed since its form was opened: all as
 * it is now, but for the members that somebody has changed here. Of each group that belongs
 * `together` either all are his or none. A set with a single choice may end up with two: the last
 * one is his.
 */
export function overLatest<Values extends object>(
  entered: Values,
  opened: Values,
  latest: Values,
  ...together: readonly (readonly (keyof Values)[])[]
): Values {
  const isOwn = (name: keyof Values) => !isSame(entered[name], opened[name]);
  const names = Object.keys(entered) as (keyof Values)[];
  const members = names.map((name) => {
    const [own, before, now] = [entered, opened, latest].map((one): unknown => one[name]);
    if (isSame(before, now)) return [name, own]; // in the order of the form
    const parts = together.find((group) => group.includes(name));
    if (parts) return [name, parts.some(isOwn) ? own : now];
    if (own instanceof Set && before instanceof Set && now instanceof Set) {
      return [name, ticksOver(own, before, now)];
    }
    return [name, isOwn(name) ? own : now];
  });
  return Object.fromEntries(members) as Values;
}

/**
 * The same for rows, which `idOf` tells apart: what was added or taken out, here or by
 * colleagues, is so in the end. A row that was changed here stays though it was deleted meanwhile.
 */
export function rowsOverLatest<Row extends object>(
  entered: readonly Row[],
  opened: readonly Row[],
  latest: readonly Row[],
  idOf: (row: Row) => unknown,
  over: (entered: Row, opened: Row, latest: Row) => Row = (...rows) => overLatest(...rows),
): Row[] {
  const find = (rows: readonly Row[], row: Row) => rows.find((one) => idOf(one) === idOf(row));
  const kept = entered.flatMap((row) => {
    const [before, now] = [find(opened, row), find(latest, row)];
    if (!before) return row;
    if (now) return over(row, before, now);
    return isSame(row, before) ? [] : row;
  });
  return [...kept, ...latest.filter((row) => !find(opened, row) && !find(entered, row))];
}

/** The same for a list with a text or picture for each language. */
export function textsOverLatest<Text>(
  entered: readonly Text[],
  opened: readonly Text[],
  latest: readonly Text[],
): Text[] {
  return entered.map((own, at) => (isSame(own, opened[at]) ? (latest[at] ?? own) : own));
}
