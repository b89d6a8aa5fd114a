const isSame = (one: unknown, other: unknown) =>
  !(one instanceof File) && JSON.stringify(one) === JSON.stringify(other);

/** Ticks one by one: those set here are added, those taken here go. */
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
 * it is now, but for the members that somebody has changed here. Of those that belong `together`
 * either all are his or none.
 */
export function overLatest<Values extends object>(
  entered: Values,
  opened: Values,
  latest: Values,
  together: readonly (keyof Values)[] = [],
): Values {
  const isOwn = (name: keyof Values) => !isSame(entered[name], opened[name]);
  const areOwn = together.some(isOwn);
  const names = Object.keys(entered) as (keyof Values)[];
  const members = names.map((name) => {
    const [own, before, now] = [entered, opened, latest].map((one): unknown => one[name]);
    if (own instanceof Set && before instanceof Set && now instanceof Set) {
      return [name, ticksOver(own, before, now)];
    }
    return [name, (together.includes(name) ? areOwn : isOwn(name)) ? own : now];
  });
  return Object.fromEntries(members) as Values;
}
