/*
 * Checks how ticks in one master narrow the values of others, and how lost ticks pull further ones
 * with them. The first tests run on the demo masters, which they address by name; idOf and nameOf
 * translate to ids and back. The last test builds three small masters of its own, where the ids
 * themselves matter. The functions under test return new sets and masters, so all tests can share
 * one set of data.
 */
import { demoMasters } from '#demo-server/subjects/users/demo-masters';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { narrowMasters, untickBelow } from './narrow-masters';

const masters = demoMasters();
const all = masters.flatMap(({ FilterCol }) => FilterCol);
const idOf = (name: string) =>
  String(all.find(({ MasterDataName }) => MasterDataName === name)?.MasterDataID);
const nameOf = (id: string) =>
  all.find(({ MasterDataID }) => String(MasterDataID) === id)?.MasterDataName;

/** The names that remain in a master, and those that stay ticked. */
function narrow(master: string, ticked: readonly string[]) {
  const result = narrowMasters(masters, new Set(ticked.map(idOf)));
  const values = result.masters.find(({ KeyName }) => KeyName === master)?.FilterCol ?? [];
  return [
    values.map(({ MasterDataName }) => MasterDataName).join(),
    [...result.ticked].map(nameOf).join(),
  ];
}

// Ticks are told in the order given, values in the master's own order. With North, Rotterdam and
// Groningen ticked, the first pass drops Rotterdam; three ticks have become two, so a second pass
// runs, and it loses nothing more.
it.each([
  ['City', [], 'Antwerp,At sea,Groningen,Rotterdam,Singapore,Utrecht', ''],
  ['City', ['North'], 'At sea,Groningen,Utrecht', 'North'],
  ['City', ['North', 'Rotterdam', 'Groningen'], 'At sea,Groningen,Utrecht', 'North,Groningen'],
  ['R&D', ['Rotterdam'], 'Automation,Cold chain,Hull care', 'Rotterdam'],
  ['R&D', ['Groningen'], 'Cold chain,Hull care', 'Groningen'],
  // Rotterdam loses its tick to the region, and narrows no more.
  [
    'R&D',
    ['North', 'Rotterdam', 'Automation'],
    'Automation,Cold chain,Hull care',
    'North,Automation',
  ],
  ['Region', ['Rotterdam'], 'North,South,Overseas', 'Rotterdam'],
])('%s with the ticks %j offers %s', (master, ticked, offered, left) => {
  expect(narrow(master, ticked)).toEqual([offered, left]);
});

// Only South has lost its tick at first. That takes Rotterdam in one round, and Rotterdam then
// takes Automation in the next, because each round judges by the ticks it began with.
it('takes the ticks below a value that lost its own, down to the last', () => {
  const ids = (...names: string[]) => new Set(names.map(idOf));
  const before = ids('North', 'South', 'Rotterdam', 'Automation', 'Late');
  const left = untickBelow(masters, before, ids('North', 'Rotterdam', 'Automation', 'Late'));
  expect([...left].map(nameOf)).toEqual(['North', 'Late']);
});

it('compares ids as a whole, and wants a parent in each master that has ticks', () => {
  const value = (MasterDataID: number, ParentMasters: string | null, ParentID: string | null) => ({
    MasterDataID,
    MasterDataName: String(MasterDataID),
    ParentMasters,
    ParentID,
  });
  const group = (KeyID: number, ...FilterCol: MasterFilterGroup['FilterCol']) => ({
    KeyID,
    KeyName: '',
    FilterCol,
  });
  const first = group(1, value(1, null, null), value(11, null, null));
  const second = group(2, value(2, null, null));
  // The value 33 names a master 12 that isn't in the list; such a master has no ticks, so 33 stays
  // in every case.
  const children = group(3, value(31, '1', '11,12'), value(32, '1,2', '1,2'), value(33, '12', '5'));
  const left = (...ticked: string[]) =>
    narrowMasters([first, second, children], new Set(ticked)).masters[2]?.FilterCol.map(
      ({ MasterDataID }) => MasterDataID,
    );
  // The id 1 also occurs within "11,12", yet 31 must go: parents are compared as whole ids.
  expect(left('1')).toEqual([32, 33]);
  expect(left('11')).toEqual([31, 33]);
  // The tick on 2 satisfies master 2, but 32 still goes, since master 1 has a tick and 11 is no
  // parent of it.
  expect(left('11', '2')).toEqual([31, 33]);
  expect(left('2')).toEqual([31, 32, 33]);
});
