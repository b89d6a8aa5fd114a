/*
 * Checks how a profile's master rows, types and faults are read and written, without a page or a
 * server. Stored rows hold one value each, while posted rows hold all values of a master as text;
 * loaded and posted build these two shapes. The cases read stored rows into an access, write it
 * back and compare the result with the posted shape.
 */
import { rough } from '#demo-server/manners';
import { demoMasters } from '#demo-server/subjects/users/demo-masters';
import type { MasterAccessRow } from '#protocol/users/paths';
import { readAccess, writeAccess } from './master-access';
import { faultOf, newProfile, readTypes, writeTypes } from './profile-record';

const offered = demoMasters();
/**
 * The row that stands for "no master" in a new profile. It also supplies the remaining fields of
 * the rows below.
 */
const [zeros] = newProfile(7).masterAccess as [MasterAccessRow];

const loaded = (userMasterID: number, userMasterDataID: number, selfDataAccess = false) => ({
  ...zeros,
  authorityID: 5,
  userMasterID,
  userMasterDataID,
  selfDataAccess,
});
const posted = (userMasterID: number, userMasterDataIDs: string, selfDataAccess = false) => ({
  ...loaded(userMasterID, 0, selfDataAccess),
  userMasterDataID: null,
  userMasterDataIDs,
});

// The columns are the title, the stored rows, the ids of masters closed by the user and the rows
// to be written. In the first case the values 206 and 204 come out as '204,206', and master 1
// before 2, since the order on offer decides.
it.each<[string, MasterAccessRow[], string[], MasterAccessRow[]]>([
  [
    'one row a master, its values in the master’s order',
    [loaded(2, 206, true), loaded(2, 204, true), loaded(1, 102)],
    [],
    [posted(1, '102'), posted(2, '204,206', true)],
  ],
  ['a master without values, which has flags', [loaded(3, 0, true)], [], [posted(3, '', true)]],
  ['nothing for the last master that was closed', [loaded(1, 102)], ['1'], []],
  ['the row of zeros of a profile without masters', [zeros], [], [zeros]],
  [
    'what is stored for a master that is no longer on offer',
    [loaded(99, 901, true), loaded(99, 902, true), loaded(1, 102)],
    ['1'],
    [posted(99, '901,902', true)],
  ],
])('writes %s', (_, stored, closed, written) => {
  const profile = { ...newProfile(7), authorityID: 5, masterAccess: stored };
  // Only the access is read from roughened rows, in which numbers may be text; the profile keeps
  // the plain ones.
  const access = readAccess(rough(stored) as MasterAccessRow[]);
  // Takes the place of the picker: the open masters are those stored, less the closed ones, in the
  // order on offer.
  const open = offered.filter(({ KeyID }) => {
    const id = String(KeyID);
    return access.masters.has(id) && !closed.includes(id);
  });
  expect(writeAccess(profile, open, access, offered)).toEqual(written);
});

// The text '0' is truthy, so a plain test for truth would take this row for a master.
it('finds no master in a row of zeros, also where numbers come as text', () => {
  const { masters, ticked } = readAccess([rough(zeros) as MasterAccessRow]);
  expect([masters.size, ticked.size]).toEqual([0, 0]);
});

// Case and surrounding spaces don't matter. An unknown type ticks neither box and is written as an
// empty text.
it.each([
  [' BOTH ', true, true, 'Both'],
  ['user', false, true, 'User'],
  ['Admin', true, false, 'Admin'],
  ['Guest', false, false, ''],
])('reads the type "%s"', (stored, typeAdminSel, typeUserSel, written) => {
  expect(readTypes(stored)).toEqual({ typeAdminSel, typeUserSel });
  expect(writeTypes({ typeAdminSel, typeUserSel })).toBe(written);
});

const view = { menuStructureID: 1, allowView: true, allowEdit: false, allowDelete: false };

// Where several things are missing, the earliest check answers: the first profile lacks rights as
// well, but hears about its name. The last one passes because a master counts even without values.
it.each([
  ['Please Enter Authority Name.', { authorityName: ' ', authorityType: 'Admin' }],
  ['Please Select Type of Authority.', { authorityType: '' }],
  ['Please Select Module(s).', { authorityType: 'Admin' }],
  [undefined, { authorityType: 'Admin', menuStructure: [view] }],
  ['Please Select Field(s) & Master(s).', { authorityType: 'User' }],
  ['Please Select Field(s) & Master(s).', { authorityType: 'Both', menuStructure: [view] }],
  [undefined, { authorityType: 'User', masterAccess: [posted(1, '')] }],
] as const)('answers "%s" to a new profile with %j', (fault, fields) => {
  expect(faultOf({ ...newProfile(7), authorityName: 'Gate', ...fields })?.text).toBe(fault);
});
