import { numberOf } from '#protocol/number-of';
import type { PickRow } from '../pick-tree/pick-rows';
import { moduleKinds } from './module-kinds';

type Ids = ReadonlySet<string>;

/** What is picked of one kind. */
export interface PickedKind {
  /** Whether the kind itself is ticked; without that its ids only wait. */
  readonly isSelected: boolean;
  readonly ids: Ids;
  /** What is ticked in a tree, once somebody has ticked there. */
  readonly ticked?: Ids;
}

/** What is picked, by the keys of the kinds. */
export type PickedModules = Readonly<Partial<Record<string, PickedKind>>>;

export const nothingPicked: PickedKind = { isSelected: false, ids: new Set() };

/** What stored rows name on one of their sides. */
export function readPicked<Row extends object>(
  rows: readonly Row[],
  code: keyof Row,
  id: keyof Row,
): PickedModules {
  return Object.fromEntries(
    moduleKinds.flatMap(({ key }) => {
      const own = rows.filter((row) => String(row[code] ?? '').toLowerCase() === key);
      const ids = new Set(own.map((row) => String(numberOf(row[id] as number | string))));
      return own.length ? [[key, { isSelected: true, ids }]] : [];
    }),
  );
}

const childrenOf = (topics: readonly PickRow[], id: string) =>
  topics.filter(({ parent }) => String(parent ?? '') === id).map((topic) => String(topic.id));

/** The ticks of a tree: a topic has one too when all topics right below it do. */
export function treeTicks(topics: readonly PickRow[], { ids, ticked }: PickedKind): Ids {
  if (ticked) return ticked;
  const whole = topics
    .map(({ id }) => String(id))
    .filter((id) => {
      const children = childrenOf(topics, id);
      return children.length > 0 && children.every((child) => ids.has(child));
    });
  return new Set([...ids, ...whole]);
}

/** A topic with others right below it stands for these, and they are ticked with it. */
export function tickTopics(topics: readonly PickRow[], picked: PickedKind, now: Ids): PickedKind {
  const before = treeTicks(topics, picked);
  const ids = new Set(picked.ids);
  const ticked = new Set(now);
  for (const id of now) {
    if (before.has(id)) continue;
    const children = childrenOf(topics, id);
    for (const child of children) ticked.add(child);
    for (const one of children.length ? children : [id]) ids.add(one);
  }
  for (const id of before) {
    if (now.has(id)) continue;
    for (const one of [id, ...childrenOf(topics, id)]) {
      ids.delete(one);
      ticked.delete(one);
    }
    const parent = topics.find((topic) => String(topic.id) === id)?.parent;
    if (parent === undefined || parent === null) continue;
    ids.delete(String(parent));
    ticked.delete(String(parent));
  }
  return { ...picked, ids, ticked };
}
