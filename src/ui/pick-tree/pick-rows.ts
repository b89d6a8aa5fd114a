import type { NodeID, TreeNode } from '../tree/tree-rows';

/** A row of a flat list that describes a tree. */
export interface PickRow {
  readonly id: NodeID;
  readonly text: string | null | undefined;
  /** The id of the row above this one; several are joined by ",". */
  readonly parent?: NodeID | null | undefined;
  /** Whether only a search finds it. */
  readonly isHidden?: boolean;
}

/** The ids in a text that joins them by ",". */
export function idsIn(text: NodeID | null | undefined): string[] {
  return String(text ?? '')
    .split(',')
    .map((id) => id.trim())
    .filter(Boolean);
}

/**
 * Rows as a tree. Each node stands for the id of its row; its own tells its place too, since a row
 * shows under each of its parents. Rows without a parent here, or above themselves, stand at the top.
 */
export function linkRows(rows: readonly PickRow[]): TreeNode<string>[] {
  const texts = new Map(rows.map(({ id, text }) => [String(id), text ?? '']));
  const parents = new Map([...texts.keys()].map((id) => [id, new Set<string>()]));
  for (const { id, parent } of rows)
    for (const one of idsIn(parent)) if (texts.has(one)) parents.get(String(id))?.add(one);

  const isAboveItself = (id: string) => {
    const above = new Set(parents.get(id));
    for (const one of above) for (const next of parents.get(one) ?? []) above.add(next);
    return above.has(id);
  };
  const top: string[] = [];
  const below = new Map([...texts.keys()].map((id) => [id, [] as string[]]));
  for (const [id, own] of parents) {
    if (!own.size || isAboveItself(id)) top.push(id);
    else for (const parent of own) below.get(parent)?.push(id);
  }
  const place =
    (path: string) =>
    (id: string): TreeNode<string> => ({
      id: `${path}${id}`,
      text: texts.get(id) ?? '',
      children: (below.get(id) ?? []).map(place(`${path}${id}/`)),
      value: id,
    });
  return top.map(place(''));
}

/** The ids of all rows in a tree, each once. */
export function idsOf(nodes: readonly TreeNode<string>[]): ReadonlySet<string> {
  return new Set(nodes.flatMap(({ value, children }) => [value, ...idsOf(children)]));
}

/** The closed nodes of a tree that is open where the ticks are. */
export function closedWithout(
  nodes: readonly TreeNode<string>[],
  ticked: ReadonlySet<string>,
): NodeID[] {
  const hasTick = (node: TreeNode<string>): boolean =>
    ticked.has(node.value) || node.children.some(hasTick);
  return nodes.flatMap((node) => {
    const closed = closedWithout(node.children, ticked);
    return node.children.length && !hasTick(node) ? [node.id, ...closed] : closed;
  });
}
