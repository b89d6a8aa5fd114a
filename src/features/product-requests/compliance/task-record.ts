import { dayText, yearOrDayFirst } from '#protocol/dates';
import type { TaskRecord } from '#protocol/product-requests/compliance';
import type { ActionPlan, Task } from '#protocol/product-requests/strategy-tree';
import { queryText } from '#protocol/query-text';
import type { ComplianceContext } from './compliance-context';

/** The percents that a task's slider knows, by its positions. */
const percents = ['0', '25', '50', '75', '100'];

/** Where the slider stands for a stored status; at the start for one that it doesn't know. */
export function positionOf(status: Task['Status']): number {
  return Math.max(0, percents.indexOf(String(status)));
}

export function percentAt(position: number): string {
  return percents[position] ?? '0';
}

/** What somebody has entered of a task. */
export interface TaskEntry {
  readonly taskNametxt: string;
  readonly responsiblePersontxt: string;
  /** Such as "2026-03-09". */
  readonly taskdueDatetxt: string;
  /** Where he has put the slider, if he has. */
  readonly position?: number | undefined;
}

export function entryOf(task: Task | undefined): TaskEntry {
  const day = yearOrDayFirst(task?.Due_Date ?? '');
  return {
    taskNametxt: task?.Task_Name ?? '',
    responsiblePersontxt: task?.Responsible_Person ?? '',
    taskdueDatetxt: day ? dayText(day) : '',
  };
}

/** What somebody has entered for a task; what he has left as it was is what a colleague has made of it. */
export function entryOver(now: Task, before: Task, entry: TaskEntry): TaskEntry {
  const [is, was] = [entryOf(now), entryOf(before)];
  const names = ['taskNametxt', 'responsiblePersontxt', 'taskdueDatetxt'] as const;
  const left = names.filter((name) => entry[name] === was[name] && is[name]);
  return { ...entry, ...Object.fromEntries(left.map((name) => [name, is[name]])) };
}

/** A task as it is saved; without a `task` it is a new one. A slider that nobody moved changes nothing. */
export function taskRecord(
  { levelID, subsidiary, userID, year }: ComplianceContext,
  { AP_Code, Unique_ID }: ActionPlan,
  task: Task | undefined,
  entry: TaskEntry,
): TaskRecord {
  const status = entry.position === undefined ? task?.Status : percentAt(entry.position);
  return {
    ActionPlanID: Unique_ID,
    Year: year,
    Subsidiary: subsidiary,
    RefUserId: Number(userID),
    pglevel: levelID,
    AP_name: AP_Code,
    taskid: task?.Unique_ID ?? '',
    taskname: entry.taskNametxt,
    rspPerson: entry.responsiblePersontxt,
    isActive: task ? (task.IsActive ?? 0) : 1,
    schedular: task?.Schedular ?? 0,
    duedate: `${entry.taskdueDatetxt}T00:00:00.000Z`,
    ...(status !== undefined && { status: String(status) }),
    loggedUserDateFormat: 'dd/MM/yyyy',
    STUserID: userID,
  };
}

/** The query that changes one thing of a task: its own members first, then where the task is. */
export function taskQuery(
  own: Readonly<Record<string, string | number>>,
  { levelID, subsidiary, userID, year }: ComplianceContext,
  { Unique_ID }: ActionPlan,
): string {
  return queryText('', {
    ...own,
    ActionPlanId: Unique_ID,
    Year: year,
    SubsidiaryName: subsidiary,
    SwitchUserId: userID,
    PhLevelId: levelID,
  });
}
