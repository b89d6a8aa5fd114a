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
 * What a save sends of a member that holds ids as one text, separated by ",". If two people have
 * taken out so much that together nothing is left, which may mean everybody, the text stays as
 * entered here.
 */
export function idsOverLatest<Name extends string>(
  name: Name,
  entered: Readonly<Record<Name, string>>,
  opened: Readonly<Record<Name, string>>,
  latest: Readonly<Record<Name, string>>,
): string {
  const idsOf = (one: Readonly<Record<Name, string>>) =>
    new Set(one[name].split(',').filter(Boolean));
  const [before, now] = [idsOf(opened), idsOf(latest)];
  if (isSame(before, now)) return entered[name];
  const ids = ticksOver(idsOf(entered), before, now);
  return ids.size || !now.size ? [...ids].join() : entered[name];
}

/**
 * What a save sends of a record that colleagues may have changed since its form was opened, by a
 * three-way merge: all as it is now, but for the members that somebody has changed here. Of each
 * group that belongs `together` either all are his or none. A set with a single choice may end up
 * with two: the last one is his.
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
 * Merges two lists. A row that only `others` has keeps its place behind the row that it follows
 * there.
 */
function joined<Row>(rows: readonly Row[], others: readonly Row[]): Row[] {
  const known = new Set(rows);
  const followers = new Map<Row | undefined, Row[]>();
  let last: Row | undefined;
  for (const row of others) {
    if (known.has(row)) last = row;
    else followers.set(last, [...(followers.get(last) ?? []), row]);
  }
  return [
    ...(followers.get(undefined) ?? []),
    ...rows.flatMap((row) => [row, ...(followers.get(row) ?? [])]),
  ];
}

/**
 * What a save sends of rows that colleagues may have changed since their form was opened; `idOf`
 * tells them apart. What was added or taken out, here or by colleagues, is so in the end. A row that
 * was changed here stays though it was deleted meanwhile. Colleagues' order counts, unless rows were
 * moved here.
 */
export function rowsOverLatest<Row extends object>(
  entered: readonly Row[],
  opened: readonly Row[],
  latest: readonly Row[],
  idOf: (row: Row) => unknown,
  over: (entered: Row, opened: Row, latest: Row) => Row = (...rows) => overLatest(...rows),
): Row[] {
  if (isSame(opened, latest)) return [...entered];
  const [mine, before, now] = [entered, opened, latest].map(
    (rows) => new Map(rows.toReversed().map((row) => [idOf(row), row])),
  ) as [Map<unknown, Row>, Map<unknown, Row>, Map<unknown, Row>];
  const kept = new Map<Row, Row>();
  for (const row of entered) {
    const [old, present] = [before.get(idOf(row)), now.get(idOf(row))];
    if (old && present) kept.set(row, over(row, old, present));
    else if (!old || !isSame(row, old)) kept.set(row, row);
  }
  const own = [...kept.values()];
  const theirs = latest.flatMap((row) => {
    const same = mine.get(idOf(row));
    if (same) return kept.get(same) ?? [];
    return before.has(idOf(row)) ? [] : row;
  });
  const order = (rows: readonly Row[], others: ReadonlyMap<unknown, Row>) =>
    rows.map(idOf).filter((id) => others.has(id));
  const areMoved = !isSame(order(entered, before), order(opened, mine));
  return areMoved ? joined(own, theirs) : joined([...new Set(theirs)], own);
}

/**
 * Joins the choices of a list of drop-downs with what colleagues have chosen since. `none` is a
 * drop-down without a choice; one stays if nothing is chosen. A choice that was replaced by another
 * one of its kind counts as changed: if two people do that, one's own stays.
 */
export function choicesOverLatest<Choice>(
  entered: readonly Choice[],
  opened: readonly Choice[],
  latest: readonly Choice[],
  none: Choice,
  kindOf: (choice: Choice) => unknown = written,
): Choice[] {
  if (isSame(opened, latest)) return [...entered];
  const made = (choices: readonly Choice[]) =>
    choices.filter((one) => !isSame(one, none)).map((choice) => ({ id: written(choice), choice }));
  const before = made(opened);
  const withIDs = (choices: readonly Choice[]) => {
    const rows = made(choices);
    const [known, kept] = [before, rows].map((all) => new Set(all.map(({ id }) => id)));
    return knownAgain(
      rows,
      before.filter(({ id }) => !kept?.has(id)),
      (row, old) => !known?.has(row.id) && kindOf(row.choice) === kindOf(old.choice),
      (row, { id }) => ({ ...row, id }),
    );
  };
  const rows = rowsOverLatest(withIDs(entered), before, withIDs(latest), ({ id }) => id);
  return rows.length ? rows.map(({ choice }) => choice) : [none];
}

/**
 * Recognises rows among the `others`; `take` gives them what they lack, such as the id of a new row
 * whose save got no answer. Each of the `others` is used once.
 */
export function knownAgain<Row>(
  rows: readonly Row[],
  others: readonly Row[],
  isIt: (row: Row, other: Row) => boolean,
  take: (row: Row, other: Row) => Row,
): Row[] {
  const left = [...others];
  return rows.map((row) => {
    const at = left.findIndex((other) => isIt(row, other));
    const [other] = at < 0 ? [] : left.splice(at, 1);
    return other ? take(row, other) : row;
  });
}

/**
 * Joins texts or pictures listed by language: those changed here stay, all others are as colleagues
 * have left them.
 */
export function textsOverLatest<Text>(
  entered: readonly Text[],
  opened: readonly Text[],
  latest: readonly Text[],
): Text[] {
  return entered.map((own, at) => (isSame(own, opened[at]) ? (latest[at] ?? own) : own));
}
