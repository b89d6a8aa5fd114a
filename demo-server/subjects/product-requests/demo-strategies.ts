/*
 * Builds the demo tree of areas, strategies, tactics, plans and tasks for one year, and the list
 * of barometers. The stored types replace the nested parts of the protocol's types with plain
 * lists, which are easier to search and change; the reply's form is made elsewhere. Names are
 * picked in turn from short lists, while ids come from counters that run through the whole tree.
 * The order in which tactics are created therefore decides which task belongs to which plan.
 */
import type { Barometer } from '#protocol/product-requests/compliance';
import type { Area, Note, Strategy, Tactic, Task } from '#protocol/product-requests/strategy-tree';

/**
 * `tasks` is a changeable array because tasks are added and replaced in it; the comments of a plan
 * stay as they are.
 */
interface StoredPlan {
  readonly Unique_ID: number;
  readonly AP_Code: string;
  readonly tasks: Task[];
  readonly comments: readonly Note[];
}

interface StoredTactic extends Omit<Tactic, 'ActionPlan'> {
  readonly plan?: StoredPlan;
}

interface StoredStrategy extends Omit<Strategy, 'Roles'> {
  readonly tactics: readonly StoredTactic[];
}

interface StoredArea extends Omit<Area, 'Strategies'> {
  readonly strategies: readonly StoredStrategy[];
  readonly notes: Note[];
}

/**
 * Some names carry an abbreviation after a bar and some don't, so readers have to cope with both.
 */
const areaNames = [
  'Export control|EC',
  'Gifts and hospitality|GH',
  'Competition law',
  'Data protection|DP',
  'Conflicts of interest|CI',
  'Third parties|TP',
  'Product safety|PS',
  'Working conditions|WC',
  'Money laundering|ML',
  'Reporting of concerns',
];
const strategyNames = [
  'S1|2026|Everybody knows the rules that apply to him',
  'S2|2026|Nothing is signed without a second pair of eyes',
  'S3|2026|Suppliers are held to the same rules',
  'Concerns are heard', // without a number, as older ones were written
];
const tacticNames = [
  'Teach new colleagues in their first month',
  'Ask every supplier for a declaration|Purchasing',
  'Check the list of approved partners',
  'Publish the rules on the intranet|Communication|All',
  'Talk about cases in team meetings',
];
const kinds = ['Profiling', 'Complement', 'Compulsory'];
const taskNames = ['Agree on the content', 'Invite everybody concerned', 'Report to the board'];
const people = ['Olga Feld', 'Henk Claes', 'Clara Moss'];

/**
 * Starts again at the front when the list ends: with three values, position 4 gives the second.
 * The list mustn't be empty, since the cast would hide the undefined.
 */
const pick = <Value>(values: readonly Value[], at: number) => values[at % values.length] as Value;

/** Ids and flags, some as numbers and some as texts, since the service writes both. */
const mixed = (value: number, at: number) => (at % 2 ? String(value) : value);

/**
 * For at = 5 the id is the text "70006", the status "0", the task inactive and the due date 06/06.
 * Days stop at 28, so the date exists in every month.
 */
function demoTask(at: number, year: string): Task {
  // One has a value that the client doesn't offer.
  const status = at === 4 ? '60' : pick(['0', '25', '50', '75', '100'], at);
  return {
    Unique_ID: mixed(70_001 + at, at),
    Status: status,
    IsActive: mixed(at % 7 === 5 ? 0 : 1, at),
    Schedular: mixed(at % 3 ? 0 : 1, at),
    Task_Name: pick(taskNames, at),
    Responsible_Person: pick(people, at),
    Due_Date: `${String(1 + (at % 28)).padStart(2, '0')}/${String(1 + (at % 12)).padStart(2, '0')}/${year}`,
  };
}

function demoComments(at: number): readonly Note[] {
  const comment = (CommentedBy: string, Comments: string): Note => ({
    Comments,
    CommentedBy,
    CommentedOn: '09/03/2026 02:05 PM',
  });
  const all = [
    comment('Henk Claes', 'Please bring the first task forward.'),
    comment('Olga Feld', 'Purchasing wants to see the text before.'),
  ];
  // Gives none, one or two comments in turn.
  return all.slice(0, at % 3);
}

/** Ten areas: one has a single task, one is full, and one has no plan yet. */
export function demoAreas(year: string): readonly StoredArea[] {
  // Both counters run on across areas, which keeps the ids of plans and tasks unique within a
  // tree.
  let [tactics, tasks] = [0, 0];
  const tactic = (): StoredTactic => {
    const at = tactics++;
    // The first tactic has one task and the second none; after that the numbers run 3, 4, 1, 2 and
    // so on.
    const count = at === 0 ? 1 : at === 1 ? 0 : 1 + (at % 4);
    // The plan is built even for the third tactic, which then leaves it out. Its tasks still use
    // up 70002 to 70004, so plan 5004 begins with task 70005. Changing the counts or the order
    // moves these ids, on which the compliance tests rely.
    const plan: StoredPlan = {
      Unique_ID: 5001 + at,
      AP_Code: `AP-${year}-${String(at + 1).padStart(3, '0')}`,
      tasks: Array.from({ length: count }, () => demoTask(tasks++, year)),
      comments: demoComments(at),
    };
    return {
      Unique_ID: mixed(1001 + at, at),
      Tactic_Name: pick(tacticNames, at),
      Tactic_Type: at === 3 ? 'Voluntary' : pick(kinds, at),
      ...(at !== 2 && { plan }),
    };
  };
  return areaNames.map((Area_Name, area) => {
    // The first area has one strategy with one tactic, the second four with ten each, and the
    // others two with ten each.
    const [strategies, each] = area === 0 ? [1, 1] : area === 1 ? [4, 10] : [2, 10];
    // The last area gets no strategies, but its notes are made like those of the others.
    const isPlanned = area < areaNames.length - 1;
    // Strategy ids leave ten numbers for each area: the second area has 111 to 114. `slice` gives
    // the area an array of its own, to which new notes can be added.
    return {
      ID: mixed(area + 1, area),
      Area_Name,
      strategies: Array.from({ length: isPlanned ? strategies : 0 }, (_, i) => ({
        ID: mixed(101 + 10 * area + i, i),
        Strategy_Name: pick(strategyNames, i),
        tactics: Array.from({ length: each }, tactic),
      })),
      notes: demoComments(area).slice(),
    };
  });
}

const words = ['GREEN', 'YELLOW/GREEN', 'YELLOW', 'RED/YELLOW', 'RED', 'NOT FOUND', 'UNDER REVIEW'];

/** A barometer for each status, and one with a status that the client doesn't know. */
export const demoBarometers: readonly Barometer[] = words.map((Status, i) => {
  // Keeps the part before the bar: "Export control|EC" becomes "Export control".
  const [Name = ''] = pick(areaNames, i).split('|');
  return { Name, Status };
});
