import type { MasterFilterGroup, MasterValue } from '#protocol/reports/paths';
import type { UserMasterValue } from '#protocol/sign-in/user-record';

/**
 * The user masters with their values. Each value names those of other masters that it depends on.
 */
const plans: Readonly<Record<string, Readonly<Record<string, readonly string[]>>>> = {
  Region: { North: [], South: [], Overseas: [] },
  City: {
    Antwerp: ['South'],
    'At sea': [],
    Groningen: ['North'],
    Rotterdam: ['South'],
    Singapore: ['Overseas'],
    Utrecht: ['North', 'South'],
  },
  Department: { Gate: [], People: [], Quay: [], Yard: [], 'Coal quay': [] },
  'R&D': { Automation: ['Rotterdam'], 'Cold chain': ['Groningen', 'Rotterdam'], 'Hull care': [] },
  Designation: {
    Clerk: [],
    'Crane operator': [],
    Driver: [],
    Planner: [],
    'Shift lead': [],
    'Training manager': [],
  },
  Shift: { Day: [], Late: [], Night: [] },
  Workplace: {
    'North terminal': [],
    'South terminal': [],
    'Warehouse 1': ['North terminal'],
    'Cold store': ['Warehouse 1'],
    'Crane pool': ['North terminal', 'South terminal'],
    'Workshop: pumps': ['South terminal'],
  },
  Licence: { 'Crane licence': [], 'First aid': [], 'Forklift licence': [] },
  'User type': { 'Own staff': [], Contractor: [], Trainee: [], 'Seasonal worker': [] },
};

/** Masters that aren't plain lists: one has a single value for each user, another is a tree. */
const kinds: Readonly<Record<string, MasterFilterGroup['TypeOfView']>> = {
  Shift: 'RadioBox',
  Workplace: 'TreeView',
  Licence: 'Checkbox',
};

/** Values that can't be chosen any more, though records still have them. */
const deactivated = new Set(['Coal quay']);

const names = Object.keys(plans);

/** The place of a value in its master, and its id. */
function place(value: string) {
  const master = names.findIndex((name) => value in (plans[name] ?? {})) + 1;
  const values = Object.keys(plans[names[master - 1] ?? ''] ?? {});
  return { master, id: master * 100 + values.indexOf(value) + 1 };
}

/** A master with ten thousand values, as a large company has. */
const costCentres = Array.from({ length: 10_000 }, (_, i): MasterValue => {
  const owners = ['Gate', 'People', 'Quay', 'Yard'];
  const MasterDataName = `${10_001 + i} ${owners[i % owners.length] ?? ''}`;
  return { MasterDataID: 10_001 + i, MasterDataName, ParentMasters: null, ParentID: null };
});

/** The user masters of a tenant, with their values. */
export function demoMasters(): MasterFilterGroup[] {
  const lists = Object.entries(plans).map(([KeyName, values]) => ({
    KeyName,
    FilterCol: Object.entries(values)
      .filter(([name]) => !deactivated.has(name))
      .map(([name, parents]) => masterValue(name, parents)),
  }));
  return [...lists, { KeyName: 'Cost centre', FilterCol: costCentres }].map((master, i) => ({
    KeyID: i + 1,
    Sequence: i + 1,
    TypeOfView: kinds[master.KeyName] ?? 'ListView',
    ...master,
  }));
}

function masterValue(MasterDataName: string, parents: readonly string[]): MasterValue {
  const places = parents.map(place);
  const own = place(MasterDataName);
  const masters = new Set(places.map(({ master }) => master).filter((one) => one !== own.master));
  return {
    MasterDataID: own.id,
    MasterDataName,
    ParentMasters: [...masters].join() || null,
    ParentID: places.map(({ id }) => id).join() || null,
  };
}

/** These values as a user's record has them. */
export function userMasters(values: readonly string[]): UserMasterValue[] {
  return values.map((UserMasterData_Name) => {
    const { master, id } = place(UserMasterData_Name);
    return {
      Ref_UserMaster_ID: master,
      UserMaster_Name: names[master - 1] ?? '',
      Ref_UserMasterData_ID: id,
      UserMasterData_Name,
      Sequence: master,
    };
  });
}
