import { isOn } from '#protocol/is-on';
import type { MenuRole } from '#protocol/tenant-settings/paths';
import { allNodes, type TreeNode } from '#ui/tree/tree-rows';

export const rightNames = ['allowView', 'allowEdit', 'allowDelete'] as const;
export type Right = (typeof rightNames)[number];

/** The rights by the ids of menu entries. Those of a folder don't change the entries in it. */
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

/** Ticks or unticks one right, or all, for these entries. */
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
    // Without any right, the entry is as it was before the first tick.
    else changed.delete(Number(id));
  }
  return changed;
}

/** The entries that have rights. Each comes before those below it. */
export function writeRights(rights: Rights, nodes: readonly TreeNode[]): MenuRole[] {
  // If the menu couldn't be loaded, the rights stay as they are.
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
