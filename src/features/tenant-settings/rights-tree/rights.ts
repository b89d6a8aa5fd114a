import { isOn } from '#protocol/is-on';
import type { MenuRole } from '#protocol/tenant-settings/paths';
import { allNodes, type TreeNode } from '#ui/tree/tree-rows';

export const rightNames = ['allowView', 'allowEdit', 'allowDelete'] as const;
export type Right = (typeof rightNames)[number];

/** What is allowed, by the id of a menu's entry. Entries are independent of one another. */
export type Rights = ReadonlyMap<number, ReadonlySet<Right>>;

export function readRights(roles: readonly MenuRole[]): Rights {
  const rights = roles.map(
    (role) =>
      [
        Number(role.menuStructureID),
        new Set(rightNames.filter((right) => isOn(role[right]))),
      ] as const,
  );
  return new Map(rights.filter(([, own]) => own.size));
}

/** Each right by itself, such as "12 allowEdit", so that two lists of them can be compared. */
export function singleRights(rights: Rights): ReadonlySet<string> {
  return new Set([...rights].flatMap(([id, own]) => [...own].map((right) => `${id} ${right}`)));
}

export function joinedRights(single: ReadonlySet<string>): Rights {
  const rights = new Map<number, Set<Right>>();
  for (const one of single) {
    const [id, right] = one.split(' ') as [string, Right];
    rights.set(Number(id), (rights.get(Number(id)) ?? new Set()).add(right));
  }
  return rights;
}

/** Ticks one right, or all of them, on these nodes. */
export function tickRights(
  rights: Rights,
  nodes: readonly TreeNode[],
  ticked: readonly Right[],
  isOn: boolean,
): Rights {
  const changed = new Map(rights);
  for (const { id } of nodes) {
    const others = [...(rights.get(Number(id)) ?? [])].filter((right) => !ticked.includes(right));
    if (isOn) changed.set(Number(id), new Set([...others, ...ticked]));
    else if (others.length) changed.set(Number(id), new Set(others));
    else changed.delete(Number(id)); // whoever takes his tick back has changed nothing
  }
  return changed;
}

/** The nodes that carry a right, each before those below it. */
export function writeRights(rights: Rights, nodes: readonly TreeNode[]): MenuRole[] {
  // Without a menu nobody could change them.
  const ids = nodes.length ? allNodes(nodes).map(({ id }) => Number(id)) : [...rights.keys()];
  return ids.flatMap((menuStructureID) => {
    const own = rights.get(menuStructureID);
    if (!own?.size) return [];
    const [allowView, allowEdit, allowDelete] = rightNames.map((right) => own.has(right)) as [
      boolean,
      boolean,
      boolean,
    ];
    return { menuStructureID, allowEdit, allowView, allowDelete };
  });
}
