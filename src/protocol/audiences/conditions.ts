import { readableDay, storedDay } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

interface Ends {
  readonly from: string;
  readonly to: string;
}

/** An event that must have happened before a rule assigns anything. */
export interface ConditionEvent {
  readonly type: string;
  readonly moduleCode: string;
  readonly moduleName: string;
  /** Joined by ","; "0" for all objects, and where there are none. */
  readonly objectIDs: string;
  /** The names as people read them. They may hold commas. */
  readonly objectNames: string;
  readonly isAll: boolean;
  readonly eventCode: string;
  readonly eventName: string;
  /** How often it must have happened, or with how many of the objects. */
  readonly count: string;
  readonly daysAfterLogin: string;
  readonly criterion: Ends;
  /** Days such as 2026-03-09. */
  readonly login: Ends;
}

/** Types whose modules have no objects. */
export const typesWithoutObjects: readonly string[] = ['Authentication', 'Forum'];

/** An event as the server sends it. */
export interface ConditionDetailsRow {
  readonly Rule_Condition_Description?: string;
  readonly AssignmentModule_Code: string;
  readonly Module_Type: string;
  readonly Module_Name: string;
  readonly Activity_Code?: string;
  readonly Activity_Name?: string;
  /** Ids joined by ",", "¶", and names joined by ",". */
  readonly ModuleList?: string | null;
  readonly Select_All?: unknown;
  readonly Numbers_of_Activities?: number | string | null;
  readonly No_Of_Days_After_Login?: number | string | null;
  readonly MinimumCriteriaFrom?: number | string | null;
  readonly MinimumCriteriaTo?: number | string | null;
  readonly Login_From?: string | null;
  readonly Login_To?: string | null;
}

/** Reads the events of a condition. The server sends them as JSON in a text. */
export function readConditionDetails(reply: unknown): readonly ConditionDetailsRow[] {
  const rows: unknown = typeof reply === 'string' && reply ? JSON.parse(reply) : reply;
  return Array.isArray(rows) ? (rows as ConditionDetailsRow[]) : [];
}

export function readConditionEvent(row: ConditionDetailsRow): ConditionEvent {
  const isAll = isOn(row.Select_All);
  const [ids = '', names = ''] = (row.ModuleList ?? '').split('¶');
  return {
    type: row.Module_Type,
    moduleCode: row.AssignmentModule_Code,
    moduleName: row.Module_Name,
    objectIDs: isAll || !ids ? '0' : ids,
    objectNames: isAll ? '' : names,
    isAll,
    eventCode: row.Activity_Code ?? '',
    eventName: row.Activity_Name ?? '',
    count: String(row.Numbers_of_Activities ?? ''),
    daysAfterLogin: String(row.No_Of_Days_After_Login ?? ''),
    criterion: {
      from: criterionText(row.MinimumCriteriaFrom),
      to: criterionText(row.MinimumCriteriaTo),
    },
    login: { from: storedDay(row.Login_From), to: storedDay(row.Login_To) },
  };
}

/** A criterion for a form's field: "" for 0, which means none. */
export const criterionText = (value: number | string | null | undefined) =>
  numberOf(value ?? 0) ? String(value) : '';

/** The lists that save all events of a condition. `order` says how the user writes days. */
export function eventLists(events: readonly ConditionEvent[], order: string) {
  const list = (value: (event: ConditionEvent) => unknown, between = ',') =>
    events.map(value).join(between);
  const day = (text: string) => readableDay(text, order) || '-';
  return {
    AssignmentModule_Codes_Concatinated: list(({ moduleCode }) => moduleCode),
    ObjectIDs_Concatinated: list(({ objectIDs }) => objectIDs || 0, '|'),
    Activity_Codes_Concatinated: list(({ eventCode }) => eventCode),
    NoOfActivities_Concatinated: list(({ count }) => count),
    NoOfDaysAfterLogin_Concatinated: list(({ daysAfterLogin }) => daysAfterLogin),
    MinCriteriaFrom_Concatinated: list(({ criterion }) => criterion.from),
    MinCriteriaTo_Concatinated: list(({ criterion }) => criterion.to),
    SelectAll_Concatinated: list(({ isAll }) => isAll),
    Login_From_Concatinated: list(({ login }) => day(login.from)),
    Login_To_Concatinated: list(({ login }) => day(login.to)),
    Flag: '',
  };
}

/** The request that deletes a single event. */
export function deletedEvent(event: ConditionEvent, order: string) {
  return {
    AssignmentModule_Codes_Concatinated: event.moduleCode,
    ObjectIDs_Concatinated: event.objectIDs,
    Activity_Codes_Concatinated: event.eventCode,
    NoOfActivities_Concatinated: event.count || null,
    NoOfDaysAfterLogin_Concatinated: event.daysAfterLogin || null,
    Login_From_Concatinated: readableDay(event.login.from, order) || null,
    Login_To_Concatinated: readableDay(event.login.to, order) || null,
    Flag: 'D',
  };
}
