/*
 * Builds the competencies that a tenant starts with, and a reduced view of them for pages that
 * only offer them. `demoFramework` turns the short lists of names into four tables linked by
 * codes: types, competencies, levels, and mappings of a competency to a level. `frameworkOf` gives
 * out these tables per tenant, and its arrays may be changed by others, such as the import.
 * `catalogueOf` therefore derives its nested lists anew at each call.
 */
import { perTenant } from '#demo-server/memory';
import type { Tenant } from '#demo-server/world';
import type {
  CompetencyProficiencyRow,
  CompetencyRow,
  CompetencyTypeRow,
  ProficiencyRow,
} from '#protocol/competencies/competencies';
import type { Competencies } from '#protocol/reports/filter-lists';

/**
 * The tables refer to each other by code alone: a competency names its type, and a mapping names
 * its competency and level.
 */
interface Framework {
  types: CompetencyTypeRow[];
  competencies: CompetencyRow[];
  proficiencies: ProficiencyRow[];
  mappings: CompetencyProficiencyRow[];
}

/**
 * The place in this list makes the code, so the first is T-1. Insert new types at the end, or the
 * keys in `others` and the codes in `named` point to the wrong ones.
 */
const types = [
  ['On the quay', '#1f6f8b', 'What the cranes and the ships need'],
  ['In the office', '#8a5a00', ''],
  ['With people', '#7a3e9d', 'Leading, helping and being understood'],
  ['At sea', '', ''],
] as const;

/** Competencies with fixed codes, to which courses and reports refer. */
const named: Readonly<Record<string, readonly [name: string, type: string]>> = {
  'C-01': ['Lifting', 'T-1'],
  'C-02': ['Signalling', 'T-1'],
  'C-10': ['Writing', 'T-2'],
};

/**
 * The keys are type codes. The order counts too, as competencies get their codes by position.
 */
const others: Readonly<Record<string, readonly string[]>> = {
  'T-1': [
    ...['Mooring', 'Lashing', 'Slinging', 'Stacking', 'Weighing', 'Fork truck driving'],
    ...['Crane driving', 'Reading load charts', 'Cold cargo', 'Dangerous cargo', 'Night work'],
  ],
  'T-2': [
    ...['Planning', 'Customs papers', 'Invoicing', 'Berth allocation', 'Archiving', 'Tendering'],
    ...['Spreadsheets', 'Data protection', 'Purchasing'],
  ],
  'T-3': [
    ...['Listening', 'Giving feedback', 'Running a meeting', 'Handing over a shift', 'Coaching'],
    ...['Settling disputes', 'Presenting', 'Interviewing', 'First aid'],
  ],
  'T-4': [
    ...['Navigation', 'Radio', 'Anchoring', 'Fire fighting', 'Lifeboats', 'Ballast', 'Pilotage'],
    'Watchkeeping',
  ],
};

/**
 * Order matters: the place gives both the code and `Sequence`, and a competency with two levels
 * gets the first two, "Knows" and "Teaches".
 */
const levels = [
  ['Knows', 'Beginner'],
  ['Teaches', 'Expert'],
  ['Leads', 'Master'],
] as const;

/**
 * Names for further competencies: each activity with each thing, as many as a large company has.
 */
function manyNames(): string[] {
  const things = [
    'Boilers',
    'Cables',
    'Derricks',
    'Engines',
    'Gates',
    'Hoists',
    'Pumps',
    'Winches',
  ];
  const places = [
    'ashore',
    'aboard',
    'in harbour',
    'on rails',
    'under water',
    'in winter',
    'alone',
  ];
  const activities = [
    ...['Adjusting', 'Building', 'Checking', 'Cleaning', 'Closing', 'Cooling', 'Drawing', 'Fixing'],
    ...['Greasing', 'Guarding', 'Heating', 'Labelling', 'Loading', 'Moving', 'Naming', 'Opening'],
    ...[
      'Painting',
      'Parking',
      'Pricing',
      'Raising',
      'Renting',
      'Repairing',
      'Salvaging',
      'Selling',
    ],
    ...['Shipping', 'Sorting', 'Starting', 'Stopping', 'Storing', 'Testing', 'Towing', 'Tracing'],
    ...['Turning', 'Washing', 'Wiring'],
  ];
  // 35 activities, 8 things and 7 places make 1960 distinct names. The place changes fastest:
  // "Adjusting boilers ashore" is followed by "Adjusting boilers aboard".
  return activities.flatMap((activity) =>
    things.flatMap((thing) => places.map((place) => `${activity} ${thing.toLowerCase()} ${place}`)),
  );
}

/** How many levels a competency has. */
const levelsOf = (code: string) => ({ 'C-01': 3, 'C-10': 0 })[code] ?? 2;

function demoFramework({ kind }: Tenant): Framework {
  const pairs = Object.entries(others).flatMap(([type, names]) =>
    names.map((name) => [name, type] as const),
  );
  // These come after the 37 names of `pairs`, so the codes of the usual competencies are the same
  // for each kind of tenant. All of them belong to the first type.
  const many = kind === 'external' ? manyNames().map((name) => [name, 'T-1'] as const) : [];
  // Numbering starts at 11 to stay clear of the fixed codes, which end at C-10. "Mooring" becomes
  // C-11 and the last of `pairs` C-47; an external tenant goes on from C-48 to C-2007.
  const listed = [
    ...Object.entries(named),
    ...[...pairs, ...many].map((pair, i) => [`C-${i + 11}`, pair] as const),
  ];
  const competencies = listed.map(
    ([Competency_Code, [Competency_Name, Competency_Type_Code]]): CompetencyRow => ({
      Competency_Code,
      Competency_Name,
      Competency_Description: '',
      Competency_Type_Code,
      Is_Active: true,
    }),
  );
  // C-01 gets three rows, C-10 none and the others two. So M-1 to M-3 belong to C-01, M-4 and M-5
  // to C-02, and M-6 is the first of C-11. The first description reads "Lifting: knows it".
  const mappings = competencies.flatMap(({ Competency_Code, Competency_Name }) =>
    levels.slice(0, levelsOf(Competency_Code)).map(([level], i) => ({
      Competency_Code,
      Proficiency_Code: `P-${i + 1}`,
      Proficiency_Description: `${Competency_Name}: ${level.toLowerCase()} it`,
      Is_Active: true,
    })),
  );
  return {
    types: types.map(([Competency_Type, Color, Description], i) => ({
      Competency_Type_Code: `T-${i + 1}`,
      Competency_Type,
      Description,
      Color,
      Is_Active: true,
    })),
    competencies,
    proficiencies: levels.map(([Proficiency_Name, Alias_Name], i) => ({
      Proficiency_Code: `P-${i + 1}`,
      Proficiency_Name,
      Proficiency_Description: '',
      Alias_Name,
      Sequence: i + 1,
      Is_Active: true,
    })),
    mappings: mappings.map((row, i) => ({ CP_Mapping_Code: `M-${i + 1}`, ...row })),
  };
}

/** The competencies, with their types and levels. */
export const frameworkOf = perTenant(demoFramework);

/** The competencies as pages get them that only offer them. */
export function catalogueOf(tenant: Tenant): Competencies {
  const { competencies, mappings, proficiencies, types: all } = frameworkOf(tenant);
  const nameOf = new Map(
    proficiencies.map(({ Proficiency_Code, Proficiency_Name }) => [
      Proficiency_Code,
      Proficiency_Name,
    ]),
  );
  // Grouping once spares a search through all mappings for each competency, which counts with some
  // two thousand of them. A competency without mappings, such as C-10, has no group and gets an
  // empty list below.
  const byCompetency = Map.groupBy(mappings, ({ Competency_Code }) => Competency_Code);
  return {
    competencyType: all.map((type) => ({
      competencyTypeCode: type.Competency_Type_Code,
      competencyTypeName: type.Competency_Type,
    })),
    competency: competencies.map((one) => ({
      competencyCode: one.Competency_Code,
      competencyName: one.Competency_Name,
      competencyTypeCode: one.Competency_Type_Code ?? '',
      proficiency: (byCompetency.get(one.Competency_Code) ?? []).map(({ Proficiency_Code }) => ({
        proficiencyCode: Proficiency_Code ?? '',
        proficiencyName: nameOf.get(Proficiency_Code ?? '') ?? '',
      })),
    })),
  };
}
