/*
 * Serves the strategy tree of a subsidiary to its compliance officer, with the task counts,
 * barometers, tasks and notes that belong to it. Nearly every handler turns its request into a
 * `Scope` and passes it to `areasOf`, which checks the caller and then hands out the stored tree.
 * Handlers change that tree in place, so later requests for the same tenant, subsidiary, level and
 * year see the change. `treeReply` translates the plain lists of the tree into the nested form
 * that the client expects. Refusals are thrown as `Refusal`, with a status such as 400 or 404
 * where one is given.
 */
import { perTenant } from '#demo-server/memory';
import { demoAreas, demoBarometers } from '#demo-server/subjects/product-requests/demo-strategies';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { dayMinuteText, minuteText } from '#protocol/dates';
import { environment } from '#protocol/environment';
import { numberOf } from '#protocol/number-of';
import {
  type BarometerReply,
  type BarometerRequest,
  type NoteQuery,
  type NoteRecord,
  type NotesReply,
  type StrategyTreeRequest,
  type TaskCountReply,
  type TaskRecord,
} from '#protocol/product-requests/compliance';
import { brenholtcms } from '#protocol/product-requests/paths';
import type { Several, StrategyTreeReply, Task } from '#protocol/product-requests/strategy-tree';

type Areas = ReturnType<typeof demoAreas>;
type Scope = Readonly<Record<'user' | 'subsidiary' | 'level' | 'year', unknown>>;

/**
 * Trees by subsidiary, level and year, with keys such as "ZBT/9401/2026".
 */
const treesOf = perTenant(() => new Map<string, Areas>());

/**
 * Ids arrive as numbers from some places and as texts from others, so they are compared as texts:
 * 5004 equals "5004".
 */
const same = (one: unknown, other: unknown) => String(one) === String(other);

/** Refuses callers who ask for another user, or for something that they don't answer for. */
function check({ account }: Call, { user, subsidiary, level }: Scope, byID = false): void {
  // User, subsidiary and level must all match the caller's own account. Requests name the
  // subsidiary by its name, except that for barometers, which sends its id and therefore sets
  // `byID`.
  const masters = environment.complianceMasters;
  const masterOf = (name: string) =>
    account?.person.UserMasters.find((one) => one.UserMaster_Name === name);
  const own = masterOf(masters.subsidiary);
  const isAllowed =
    same(user, account?.person.id) &&
    same(subsidiary, byID ? own?.Ref_UserMasterData_ID : own?.UserMasterData_Name) &&
    same(level, masterOf(masters.level)?.Ref_UserMasterData_ID);
  if (!isAllowed) throw new Refusal();
}

/** The plan of a subsidiary for a group of products in a year. */
export function areasOf(call: Call, scope: Scope): Areas {
  // The check comes first, so a refused caller neither sees a tree nor causes one to be made.
  check(call, scope);
  const trees = treesOf(call.tenant);
  const name = [scope.subsidiary, scope.level, scope.year].join('/');
  // The first request for a key builds the demo tree, and later ones get that same object with its
  // changes. The year may be a number, as in `countTasks`, or a text; both give the same key and
  // the same tree.
  const areas = trees.get(name) ?? demoAreas(String(scope.year));
  trees.set(name, areas);
  return areas;
}

const scopeOf = (request: StrategyTreeRequest): Scope => ({
  user: request.SwitchUserId,
  subsidiary: request.SubsidiaryName,
  level: request.PhLevelId,
  year: request.Year,
});

/**
 * Tactics without a plan are skipped. The plans are the stored objects, not copies, which is what
 * lets callers change tasks through them.
 */
const plansIn = (areas: Areas) =>
  areas
    .flatMap(({ strategies }) => strategies)
    .flatMap(({ tactics }) => tactics)
    .flatMap(({ plan }) => plan ?? []);

/** The elements of a list. A single one isn't put into a list, as in the service's replies. */
function several<Row>(rows: readonly Row[]): Several<Row> {
  // Two rows stay a list, and one row comes as the bare object. No rows give undefined, so callers
  // test the length first where the client needs "" or null.
  return rows.length > 1 ? rows : rows[0];
}

/**
 * The strategy tree. Empty parts come as "", as null, or are missing, as in the service's replies.
 */
function treeReply(areas: Areas): StrategyTreeReply {
  // `tactics` and `plan` are taken out of the spreads, as they go into the reply under other
  // names. An area's notes aren't included; the client fetches them with `GetNote`.
  return {
    Breadcrum: 'Compliance > Strategies and tactics',
    Areas: {
      Area: several(
        areas.map(({ ID, Area_Name, strategies }) => ({
          ID,
          Area_Name,
          Strategies: strategies.length
            ? {
                Strategy: several(
                  strategies.map(({ tactics, ...strategy }) => ({
                    ...strategy,
                    Roles: {
                      Tactics: {
                        Tactic: several(
                          tactics.map(({ plan, ...tactic }) => ({
                            ...tactic,
                            ActionPlan: plan ? planReply(plan) : '',
                          })),
                        ),
                      },
                    },
                  })),
                ),
              }
            : '',
        })),
      ),
    },
  };
}

/**
 * Without tasks, `Tasks` is null. Without comments, the spread of 0 adds nothing, so `Comments` is
 * missing altogether.
 */
function planReply({ AP_Code, comments, tasks, Unique_ID }: ReturnType<typeof plansIn>[number]) {
  return {
    AP_Code,
    Unique_ID,
    Tasks: tasks.length ? { Task: several(tasks) } : null,
    ...(comments.length && { Comments: { Comment: several(comments) } }),
  };
}

/**
 * Counts the tasks of the current year, as the request names none. Inactive tasks don't count, and
 * a task is closed at status 100: active tasks at 25, 60 and 100 give two open and one closed. The
 * flags must be turned into numbers first, because the text "0" would pass as true.
 */
function countTasks(call: Call): TaskCountReply {
  const { query } = call;
  const tasks = plansIn(
    areasOf(call, {
      user: query.get('LoggedUserId'),
      subsidiary: query.get('SubsidiaryName'),
      level: query.get('PGLevel'),
      year: new Date().getFullYear(),
    }),
  ).flatMap((plan) => plan.tasks.filter(({ IsActive }) => numberOf(IsActive)));
  const closed = tasks.filter(({ Status }) => numberOf(Status) === 100).length;
  return { Open_Task: tasks.length - closed, Close_Task: closed };
}

function planOf(areas: Areas, id: unknown) {
  const plan = plansIn(areas).find(({ Unique_ID }) => same(Unique_ID, id));
  if (!plan) throw new Refusal(404);
  return plan;
}

/**
 * Replaces the task in the array that it is given, which must be the plan's own and not a copy.
 * Only that plan is searched, so a task of another plan gives 404.
 */
function changeTask(tasks: Task[], id: unknown, change: Partial<Task>): void {
  const at = tasks.findIndex(({ Unique_ID }) => same(Unique_ID, id));
  const task = tasks[at];
  if (!task) throw new Refusal(404);
  tasks[at] = { ...task, ...change };
}

/** Changes one task, though the request is a GET. `id` and `value` name its parameters. */
function onTask(id: string, value: string, change: (value: string) => Partial<Task>) {
  return (call: Call): string => {
    const { query } = call;
    const areas = areasOf(call, {
      user: query.get('SwitchUserId'),
      subsidiary: query.get('SubsidiaryName'),
      level: query.get('PhLevelId'),
      year: query.get('Year'),
    });
    const { tasks } = planOf(areas, query.get('ActionPlanId'));
    // `change` runs before the task is looked for, so a value that it refuses gives 400 even if
    // the task doesn't exist. A missing parameter reaches it as an empty text.
    changeTask(tasks, query.get(id), change(query.get(value) ?? ''));
    return 'SUCCESS';
  };
}

function saveTask(isNew: boolean) {
  return (call: Call): string => {
    const task = call.body as TaskRecord;
    const areas = areasOf(call, {
      user: task.RefUserId,
      subsidiary: task.Subsidiary,
      level: task.pglevel,
      year: task.Year,
    });
    const { tasks } = planOf(areas, task.ActionPlanID);
    // The parts are read month first and stored day first, as in the demo tasks: 03/09/2026
    // becomes 09/03/2026. The time that follows is dropped.
    const [month, day, year] = minuteText(new Date(task.duedate)).split(/\D/);
    // `Status` is added only if it was sent. Otherwise `undefined` would overwrite the stored
    // status of a task that is being updated.
    const saved = {
      Task_Name: task.taskname,
      Responsible_Person: task.rspPerson,
      Due_Date: `${day}/${month}/${year}`,
      IsActive: task.isActive,
      Schedular: task.schedular,
      ...(task.status !== undefined && { Status: task.status }),
    };
    // A new task starts at status "0" unless the request has one, and its id stands last so that
    // nothing can replace it.
    if (!isNew) changeTask(tasks, task.taskid, saved);
    else tasks.push({ Status: '0', ...saved, Unique_ID: newTaskID(areas) });
    return 'SUCCESS';
  };
}

/**
 * Looks through all plans of the tree, not just the one that gets the task, so that ids stay
 * unique across plans. Some ids are texts, hence `numberOf`. A tree without tasks starts at 1.
 */
function newTaskID(areas: Areas): number {
  const ids = plansIn(areas).flatMap(({ tasks }) => tasks.map((one) => numberOf(one.Unique_ID)));
  return Math.max(0, ...ids) + 1;
}

/**
 * Returns the area's own array, so that a note pushed onto it is kept.
 */
function notesOf(call: Call) {
  const request = call.body as NoteQuery;
  const area = areasOf(call, scopeOf(request)).find(({ ID }) => same(ID, request.Ref_Area_ID));
  if (!area) throw new Refusal(404);
  return area.notes;
}

export const compliance: Subject = {
  users: {
    [`GET ${brenholtcms.getICTaskCount}`]: countTasks,
    [`POST ${brenholtcms.strategyAndTacticsDetails}`]: (call): StrategyTreeReply =>
      treeReply(areasOf(call, scopeOf(call.body as StrategyTreeRequest))),
    [`POST ${brenholtcms.loadBarometer}`]: (call): BarometerReply => {
      const { PG_LEVEL, REF_SUBSIDIARY_ID, REF_USER_ID, Year } = call.body as BarometerRequest;
      const scope = { user: REF_USER_ID, subsidiary: REF_SUBSIDIARY_ID, level: PG_LEVEL };
      // The barometers are the same for everyone and need no tree, so the check is called directly
      // here.
      check(call, { ...scope, year: Year }, true);
      return { Barometers: { Barometer: several(demoBarometers) } };
    },
    [`POST ${brenholtcms.createActionPlanTask}`]: saveTask(true),
    [`POST ${brenholtcms.updateActionPlanTask}`]: saveTask(false),
    [`GET ${brenholtcms.UpdateSlider_IC}`]: onTask('TaskId', 'SliderValue', (Status) => {
      // The slider has five steps. A demo task may stand at 60, but that value can't be sent.
      if (!['0', '25', '50', '75', '100'].includes(Status)) throw new Refusal(400);
      return { Status };
    }),
    [`GET ${brenholtcms.scheduleRemainder}`]: onTask('TaskID', 'IsActive', (Schedular) => ({
      Schedular,
    })),
    [`GET ${brenholtcms.active_Deactivate_Task}`]: onTask('TaskID', 'IsActive', (IsActive) => ({
      IsActive,
    })),
    [`POST ${brenholtcms.GetNote}`]: (call): NotesReply => {
      const notes = notesOf(call);
      return { Notes: notes.length ? { Note: several(notes) } : '' };
    },
    [`POST ${brenholtcms.SubmitNote}`]: (call): string => {
      const { CommentedBy, Comments } = call.body as NoteRecord;
      // Only an empty or missing text is refused; a note of blanks is accepted.
      if (!Comments) throw new Refusal(400);
      notesOf(call).push({ CommentedBy, Comments, CommentedOn: dayMinuteText(new Date()) });
      return 'SUCCESS';
    },
  },
};
