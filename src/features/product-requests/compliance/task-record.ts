import { dayText, yearOrDayFirst } from '#protocol/dates';
import type { TaskRecord } from '#protocol/product-requests/compliance';
import type { ActionPlan, Task } from '#protocol/product-requests/strategy-tree';
import { queryText } from '#protocol/query-text';
import type { ComplianceContext } from './compliance-context';

/** The percentages for the slider's places. */
const percents = ['0', '25', '50', '75', '100'];

/** The slider's place for a stored status; the first one if the status is unknown. */
export function positionOf(status: Task['Status']): number {
  return Math.max(0, percents.indexOf(String(status)));
}

export function percentAt(position: number): string {
  return percents[position] ?? '0';
}

/** The values that the user has entered for a task. */
export interface TaskEntry {
  readonly taskNametxt: string;
  readonly responsiblePersontxt: string;
  /** Such as "2026-03-09". */
  readonly taskdueDatetxt: string;
  /** Where the user has moved the slider; undefined if he hasn't. */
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

/** The user's entry with colleagues' changes to all fields that he has left as they were. */
export function entryOver(now: Task, before: Task, entry: TaskEntry): TaskEntry {
  const [is, was] = [entryOf(now), entryOf(before)];
  const names = ['taskNametxt', 'responsiblePersontxt', 'taskdueDatetxt'] as const;
  const left = names.filter((name) => entry[name] === was[name] && is[name]);
  return { ...entry, ...Object.fromEntries(left.map((name) => [name, is[name]])) };
}

/**
 * A task as it is saved; a new one without `task`. If the slider wasn't moved, the status stays.
 */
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

/** The query that changes one field of a task: first the field, then where the task is. */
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
