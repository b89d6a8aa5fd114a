/*
 * Holds the definitions of masters and fields with their values, and builds the demo data that
 * each tenant starts with. Users' definitions are put together from the demo masters, the sign-in
 * fields and some additions that depend on the kind of tenant; companies' are written out in full.
 * Masters and values refer to each other by text ids, and a value's parents are ids of other
 * values. From these lists offeredMasters derives the shape that filters and forms use, turning
 * the ids of users' masters and values back into numbers.
 */
import { perTenant } from '#demo-server/memory';
import { demoMasters, userMasters } from '#demo-server/subjects/users/demo-masters';
import { placeDefinitions, placeValues, stateOf } from '#demo-server/subjects/users/demo-places';
import { openMasters, userFields } from '#demo-server/subjects/sign-in/user-fields';
import type { Tenant } from '#demo-server/world';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import type { WireRecord } from '#protocol/users/definitions';

/** A user master, which has a list of values, or a single field. */
export interface Definition {
  /**
   * Text even where the service writes a number, so that '2' and 'CM2' are handled alike.
   */
  readonly id: string;
  readonly isMaster: boolean;
  readonly name: string;
  /**
   * An inactive master stays in the lists and can be activated again, but offeredMasters leaves it
   * out.
   */
  readonly isActive: boolean;
  /** The name of its kind of control. */
  readonly control: string;
  /** Ids of the masters that it depends on. `others` are optional. */
  readonly mandatory: readonly string[];
  readonly others: readonly string[];
  /** Its other settings, as the administrator has saved them. */
  readonly record: WireRecord;
}

export interface DefinitionValue {
  readonly id: string;
  /**
   * The id of the master that it belongs to. Deleting that master removes the value as well.
   */
  readonly master: string;
  readonly name: string;
  readonly description: string;
  readonly isActive: boolean;
  /**
   * Ids of the values it depends on. They may belong to the same master, which makes a tree: Cold
   * store has Warehouse 1 as its parent, and both are workplaces.
   */
  readonly parents: readonly string[];
}

/** The fields and masters for a tenant's users, or for its companies. */
export interface Definitions {
  /**
   * Both lists are replaced as a whole on a change and never edited in place, while this object
   * itself stays the same.
   */
  definitions: readonly Definition[];
  values: readonly DefinitionValue[];
}

/** A value of a record as text, which may also arrive as a number. */
export const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';

/** The ids in a text, where they are joined by ",". */
export const idsIn = (value: unknown) => textOf(value).split(',').filter(Boolean);

/**
 * Spreading copies only the top level, so definitions that keep these defaults share the same
 * empty arrays and record. They must not be modified in place.
 */
const plain = { isActive: true, mandatory: [], others: [], record: {} };

/** Whether a master must have a value in forms, except in those for visitors. */
const isNeeded = (name: string) => ['Region', 'Department'].includes(name);

/**
 * Settings passed in record come last and so can override the category.
 */
const field = (id: string, name: string, control: string, record: WireRecord = {}) => ({
  ...plain,
  id,
  isMaster: false,
  name,
  control,
  record: { masterCategoryCode: 'BUSINESS', ...record },
});

/** Fields that only administrators fill in, one for each kind of control. */
const ownFields: readonly Definition[] = [
  field('F0006', 'First day', 'Date'),
  field('F0007', 'Contract', 'Date Range', { isRange: true }),
  field('F0008', 'Weekly hours', 'Number Range', { isRange: true }),
  field('F0009', 'Passport number', 'TextBox', {
    allow_Special_Characters: true,
    specialCharacters: '^[A-Z0-9]{6,9}$',
    isEncrypted: true,
  }),
];

/** The lists for visitors who register. */
function signUpMasters(): Definitions {
  // Id 2 is City, which is already among the demo masters. Its definition is therefore filtered
  // out below, and only its values are added; 95 and 96 exist nowhere else and need both.
  const plans = [
    { id: '95', name: 'CountryCode', key: 'countrycode' },
    { id: '96', name: 'State', key: 'state' },
    { id: '2', name: 'City', key: 'city' },
  ] as const;
  return {
    definitions: plans
      .filter(({ id }) => id !== '2')
      .map(({ id, name }) => ({
        ...plain,
        id,
        isMaster: true,
        name,
        control: 'ListView',
        record: {
          masterCategoryCode: 'PERSONAL',
          allowSearch: true,
          viewOnRegisterPage: true,
          isCompulsory: true,
        },
      })),
    values: plans.flatMap(({ id, key }) =>
      (openMasters[key] ?? []).map(({ Id, Name, PerentID }) => ({
        id: String(Id),
        master: id,
        name: Name,
        description: '',
        isActive: true,
        parents: PerentID ? [String(PerentID)] : [],
      })),
    ),
  };
}

/** Two places of the same name, in different regions. */
const twins = ['101', '102'].map((region, i): DefinitionValue => ({
  id: String(290 + i),
  master: '2',
  name: 'Newport',
  description: '',
  isActive: true,
  parents: [region],
}));

function demoDefinitions({ kind }: Tenant): Definitions {
  const masters = demoMasters();
  const visitors = kind === 'signup' ? signUpMasters() : { definitions: [], values: [] };
  // City is the only demo master on the register page, and only for a signup tenant, where it is
  // also compulsory.
  const onPage = new Set(kind === 'signup' ? ['City'] : []);
  const hasPlaces = kind === 'external';
  // Flattens the masters' values into one list in which each value names its master. Without
  // places, idsIn receives false and returns no ids, so no state is added as a parent; a name
  // without a state ends the same way.
  const values = masters.flatMap(({ KeyID, FilterCol }) =>
    FilterCol.map(({ MasterDataID, MasterDataName, ParentID }) => ({
      id: String(MasterDataID),
      master: String(KeyID),
      name: MasterDataName,
      description: '',
      isActive: true,
      parents: [...idsIn(ParentID), ...idsIn(hasPlaces && stateOf[MasterDataName])],
    })),
  );
  // The demo masters leave out deactivated values, so this one is added separately as inactive.
  // Coal quay is the fifth value of the third master, which gives it id 305 in master 3. Records
  // that still have it can then be matched to a value.
  const closed = userMasters(['Coal quay']).map((row) => ({
    id: String(row.Ref_UserMasterData_ID),
    master: String(row.Ref_UserMaster_ID),
    name: row.UserMasterData_Name,
    description: '',
    isActive: false,
    parents: [],
  }));
  // A master's parents are derived from its values, without duplicates. R&D gets ['2'] because its
  // values depend on cities, while Workplace gets none, as links within a master aren't listed in
  // ParentMasters.
  const parentsOf = (master: MasterFilterGroup) => [
    ...new Set(master.FilterCol.flatMap(({ ParentMasters }) => idsIn(ParentMasters))),
  ];
  // The order matters: a master without a sequence of its own is numbered by its position among
  // the active ones. For a signup tenant, CountryCode comes after the ten demo masters and so gets
  // 11.
  return {
    definitions: [
      ...masters.map((master) => ({
        ...plain,
        id: String(master.KeyID),
        isMaster: true,
        name: master.KeyName,
        control: String(master.TypeOfView),
        mandatory: parentsOf(master),
        record: {
          sequence: master.Sequence,
          masterCategoryCode: 'PERSONAL',
          allowSearch: true,
          viewOnRegisterPage: onPage.has(master.KeyName),
          isCompulsory: kind === 'signup' ? onPage.has(master.KeyName) : isNeeded(master.KeyName),
        },
      })),
      ...visitors.definitions,
      ...(hasPlaces ? placeDefinitions : []),
      ...userFields
        .filter(({ changes }) => changes?.UserMasterOrField !== 'UserMaster')
        .map(({ id, name, changes = {} }, i) => ({
          ...plain,
          id,
          isMaster: false,
          name,
          control: 'TextBox',
          record: {
            sequence: masters.length + i + 1,
            masterCategoryCode: 'PERSONAL',
            viewOnRegisterPage: true,
            isCompulsory: true,
            minLength: changes.MinLength ?? '',
            maxLength: changes.MaxLength ?? '',
            specialCharacters: changes.SpecialCharacters ?? '',
            allow_Numeric: changes.Allow_Numeric ?? false,
            validationMessage: changes.ValidationMessage ?? '',
            isEncrypted: /password/i.test(name),
          },
        })),
      ...ownFields,
    ],
    values: [...values, ...twins, ...closed, ...visitors.values, ...(hasPlaces ? placeValues : [])],
  };
}

/**
 * The masters in above become mandatory parents, and a master without them depends on nothing.
 */
const companyMaster = (id: string, name: string, masterTypeCode: string, above: string[] = []) => ({
  ...plain,
  id,
  isMaster: true,
  name,
  control: 'ListView',
  mandatory: above,
  record: { masterTypeCode, masterCategoryCode: 'BUSINESS', allowSearch: true },
});

const companyValue = (id: string, master: string, name: string, parents: string[] = []) => ({
  id,
  master,
  name,
  description: '',
  isActive: true,
  parents,
});

/**
 * Dependencies are given at two levels that must agree: Port depends on Country through CM1, and
 * Antwerp on Belgium through CV1.
 */
function demoCompanyDefinitions(): Definitions {
  return {
    definitions: [
      companyMaster('CM1', 'Country', 'SUPPLIER'),
      companyMaster('CM2', 'Port', 'SUPPLIER', ['CM1']),
      companyMaster('CM3', 'Certificate', 'CARRIER'),
      companyMaster('CM4', 'Insurance', 'CARRIER'),
      {
        ...plain,
        id: 'F1',
        isMaster: false,
        name: 'Company Name',
        control: 'TextBox',
        record: { masterTypeCode: '', masterCategoryCode: 'BUSINESS', isCompulsory: true },
      },
      field('F2', 'Supplier since', 'Date', { masterTypeCode: 'SUPPLIER' }),
      field('F3', 'Fleet size', 'TextBox', { masterTypeCode: 'CARRIER', allow_Numeric: true }),
    ],
    values: [
      companyValue('CV1', 'CM1', 'Belgium'),
      companyValue('CV2', 'CM1', 'Netherlands'),
      companyValue('CV3', 'CM2', 'Antwerp', ['CV1']),
      companyValue('CV4', 'CM2', 'Rotterdam', ['CV2']),
      companyValue('CV5', 'CM3', 'ISO 9001'),
    ],
  };
}

/**
 * Handlers write to the object they get here, so a tenant must get the same one back each time.
 */
export const definitionsOf = perTenant(demoDefinitions);
/**
 * The builder takes no tenant, so all tenants start with the same company definitions.
 */
export const companyDefinitionsOf = perTenant(demoCompanyDefinitions);

/**
 * An id as the service writes it: a number for users' masters and values, a text for companies'.
 */
const wireID = (id: string) => (/^\d+$/.test(id) ? Number(id) : id);

/** The active masters with their active values, for filters and forms. */
export function offeredMasters({ definitions, values }: Definitions): MasterFilterGroup[] {
  // Includes inactive values, so that the master of a parent is still found after that parent has
  // been deactivated.
  const masterOf = new Map(values.map(({ id, master }) => [id, master]));
  const byMaster = Map.groupBy(
    values.filter(({ isActive }) => isActive),
    ({ master }) => master,
  );
  // Positions are counted after filtering. A sequence that is missing, 0 or not a number falls
  // back to that position, starting at 1.
  return definitions
    .filter(({ isMaster, isActive }) => isMaster && isActive)
    .map(({ id, name, control, record }, i) => ({
      KeyID: wireID(id),
      KeyName: name,
      Sequence: Number(record['sequence'] ?? 0) || i + 1,
      TypeOfView: control as MasterFilterGroup['TypeOfView'],
      FilterCol: (byMaster.get(id) ?? []).map((value) => {
        const above = new Set(value.parents.map((parent) => masterOf.get(parent)));
        // A parent in the same master is a branch of a tree, not a dependency on another master.
        // Cold store thus has no ParentMasters, though its ParentID is 703.
        above.delete(value.master);
        // Several parents are joined by commas, and none gives null instead of blank text. Cold
        // chain depends on Groningen and Rotterdam, so it has ParentMasters '2' and ParentID
        // '203,204'.
        return {
          MasterDataID: wireID(value.id),
          MasterDataName: value.name,
          ParentMasters: [...above].join() || null,
          ParentID: value.parents.join() || null,
        };
      }),
    }))
    .sort((one, other) => one.Sequence - other.Sequence);
}
