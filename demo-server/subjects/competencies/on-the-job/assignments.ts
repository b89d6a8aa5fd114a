/*
 * Keeps the on-the-job forms that are assigned to people, with their progress. Task groups are
 * assigned one at a time: assign finds or creates the person's copy of the form and adds the group
 * to it. The demo data and the uploaded sheet both go through assign, so codes and copies are made
 * in one way. The objects in the list of assignedJobFormsOf are changed in place, and
 * jobFormStatus derives the status from them instead of storing it.
 */
import { inDays, slashDay } from '#demo-server/days';
import { perTenant } from '#demo-server/memory';
import { sentIn } from '#demo-server/subjects/classroom/assignment';
import { type JobForm, jobFormsOf } from '#demo-server/subjects/competencies/on-the-job/forms';
import type { Call, Tenant } from '#demo-server/world';
import type { OjtTaskGroupAssignment } from '#protocol/competencies/on-the-job';

/**
 * A person's own copy of a task, so that one learner's choice doesn't show up for another.
 */
interface AssignedJobTask {
  readonly code: string;
  readonly name: string;
  readonly owner: string;
  readonly options: readonly string[];
  /** The number of the chosen option, counted from 1; 0 for none. */
  chosen: number;
}

/**
 * The rating also marks the state: while it is 0, the group counts as not submitted.
 */
interface AssignedJobGroup {
  readonly code: string;
  readonly name: string;
  readonly objectives: string;
  readonly tasks: readonly AssignedJobTask[];
  /** The day from which it counts, as the sheet has it. */
  date: string;
  /** The rating; 0 until the group was submitted. */
  rating: number;
  comment: string;
}

/** A form that is assigned to somebody. Later changes to the form don't change it. */
export interface AssignedJobForm {
  /**
   * Identifies the assignment, such as "UFA1", whereas formCode names the form it was copied from.
   */
  readonly code: string;
  readonly formCode: string;
  readonly name: string;
  readonly userID: number;
  readonly groups: AssignedJobGroup[];
}

/**
 * One rated group or one chosen option is enough for "In Progress"; "Completed" needs a rating in
 * all groups.
 */
export function jobFormStatus({ groups }: AssignedJobForm): string {
  if (groups.every(({ rating }) => rating > 0)) return 'Completed';
  const isBegun = groups.some(
    ({ rating, tasks }) => rating > 0 || tasks.some(({ chosen }) => chosen > 0),
  );
  return isBegun ? 'In Progress' : 'Not Started';
}

/** Assigns a task group. If somebody has it already, its date changes. */
function assign(
  all: AssignedJobForm[],
  form: JobForm,
  [userID, name, date]: readonly [userID: number, name: string, date: string],
): void {
  // A person has at most one copy per form, and its groups are collected there.
  let own = all.find((one) => one.userID === userID && one.formCode === form.code);
  if (!own) {
    // Codes build on each other by position: the third task in the second group of the first
    // assignment is "UFA1-2-3". They stay unique as long as nothing is removed from these lists.
    const code = `UFA${all.length + 1}`;
    own = { code, formCode: form.code, name: form.name, userID, groups: [] };
    all.push(own);
  }
  const known = own.groups.find((group) => group.name === name);
  const group = form.groups.find((one) => one.name === name);
  // Only the date changes, so the chosen options, the rating and the comment survive a second
  // assignment.
  if (known) known.date = date;
  if (known || !group) return;
  const code = `${own.code}-${own.groups.length + 1}`;
  // Makes new task objects, because chosen is written later and mustn't end up in the form.
  const tasks = group.tasks.map((task, i) => ({ ...task, code: `${code}-${i + 1}`, chosen: 0 }));
  own.groups.push({ ...group, code, tasks, date, rating: 0, comment: '' });
}

/** The forms that are assigned to people. */
export const assignedJobFormsOf = perTenant((tenant) => {
  const all: AssignedJobForm[] = [];
  const learner = tenant.accounts.find(({ person }) => person.UserCode === 'learner');
  if (!learner) return all;
  const date = slashDay(inDays(-12));
  for (const form of jobFormsOf(tenant)) {
    for (const { name } of form.groups) assign(all, form, [learner.person.id, name, date]);
  }
  // Relies on the order of the demo forms, where the crane comes first.
  const [crane, mooring] = all;
  // The first crane group and all mooring groups are submitted, which makes mooring "Completed"
  // and the crane "In Progress".
  const done = [...(crane?.groups.slice(0, 1) ?? []), ...(mooring?.groups ?? [])];
  for (const group of done) {
    for (const task of group.tasks) task.chosen = 3;
    Object.assign(group, { rating: 4, comment: '<p>Tomas showed me <b>twice</b>.</p>' });
  }
  // Leaves the second crane group half done: one task has an option, but the group has no rating.
  for (const task of crane?.groups[1]?.tasks.slice(0, 1) ?? []) task.chosen = 2;
  return all;
});

const everybody = ({ accounts, staff }: Tenant) => [...accounts, ...staff];

/** Assigns the task groups of all rows in a sheet, or of none. */
export function assignTaskGroups(call: Call): { readonly Response: string }[] {
  const { tenant } = call;
  const { taskGroups: rows } = sentIn(call, 'TaskGroupsToUser') as {
    readonly taskGroups: readonly OjtTaskGroupAssignment[];
  };
  const users = new Map(everybody(tenant).map(({ person }) => [person.UserCode, person.id]));
  const forms = new Map(jobFormsOf(tenant).map((form) => [form.code, form]));
  // A row yields one entry if its form, task group and user are all known, otherwise none. The id
  // is compared with undefined, so an id of 0 would pass.
  const found = rows.flatMap(({ DateOfAssignment, FormCode, TaskGroup, UserCode }) => {
    const [form, userID] = [forms.get(FormCode), users.get(UserCode)];
    const isKnown = form?.groups.some(({ name }) => name === TaskGroup);
    return form && isKnown && userID !== undefined
      ? { form, group: [userID, TaskGroup, DateOfAssignment] as const }
      : [];
  });
  // Fewer entries than rows means that a row was unknown. The check comes before the loop, so a
  // sheet is assigned as a whole or not at all.
  if (!rows.length || found.length < rows.length) return [{ Response: 'OJTNOTASSIGNED' }];
  for (const { form, group } of found) assign(assignedJobFormsOf(tenant), form, group);
  return [{ Response: 'OJTASSIGNED' }];
}
