/*
 * Sends stored roles through `readRights`, a series of `tickRights` and `writeRights`, and
 * compares what comes out. Each row of the table gives a name, the stored roles, the ticks in
 * order and the roles expected. They share a small menu in which folder 1 holds 11 and 12, and 2
 * stands beside it.
 */
import type { MenuRole } from '#protocol/tenant-settings/paths';
import { treeOf } from '#ui/tree/tree-rows';
import { readRights, type Right, rightNames, tickRights, writeRights } from './rights';

interface Entry {
  readonly id: number;
  readonly below?: readonly Entry[];
}

const entries: Entry[] = [{ id: 1, below: [{ id: 11 }, { id: 12 }] }, { id: 2 }];
const menu = treeOf(entries, ({ id, below = [] }) => ({ id, text: `${id}`, children: below }));
/**
 * Covers the top level and the children of the first entry, which is the whole of this menu.
 * Entries placed elsewhere would have to be added here to be ticked.
 */
const nodes = new Map([...menu, ...(menu[0]?.children ?? [])].map((node) => [node.id, node]));

function role(id: number | string, ...rights: Right[]): MenuRole {
  return {
    menuStructureID: id,
    allowEdit: rights.includes('allowEdit'),
    allowView: rights.includes('allowView'),
    allowDelete: rights.includes('allowDelete'),
  };
}

type Tick = readonly [id: number, rights: readonly Right[], isOn: boolean];

it.each<[string, MenuRole[], Tick[], MenuRole[]]>([
  ['nothing for no ticks', [], [], []],
  [
    'each entry with its own rights, folders first',
    [role(12, ...rightNames), role('1', 'allowView')],
    [],
    [role(1, 'allowView'), role(12, ...rightNames)],
  ],
  [
    'what a server sends as 1 and 0',
    [{ ...role(2), allowEdit: 1, allowView: 0 }],
    [],
    [role(2, 'allowEdit')],
  ],
  ['a folder without what lies in it', [], [[1, rightNames, true]], [role(1, ...rightNames)]],
  ['edit without view', [], [[11, ['allowEdit'], true]], [role(11, 'allowEdit')]],
  [
    'the others when one of all is taken back',
    [],
    [
      [11, rightNames, true],
      [11, ['allowView'], false],
    ],
    [role(11, 'allowEdit', 'allowDelete')],
  ],
  ['no entry that lost its last right', [role(2, 'allowView')], [[2, ['allowView'], false]], []],
  ['no entry that the menu lacks', [role(99, 'allowView')], [], []],
  ['no entry that never had a right', [role(2)], [], []],
])('writes %s', (_, stored, ticks, written) => {
  // Each tick works on the result of the one before. Ticking all of 11 and then taking back
  // `allowView` leaves edit and delete. An id without a node changes nothing.
  const rights = ticks.reduce((before, [id, ticked, isOn]) => {
    const node = nodes.get(id);
    return tickRights(before, node ? [node] : [], ticked, isOn);
  }, readRights(stored));
  expect(writeRights(rights, menu)).toEqual(written);
  // `writeRights` skips empty sets, so one left behind in the map would show up only here.
  expect([...rights.values()].filter(({ size }) => !size)).toEqual([]);
});
