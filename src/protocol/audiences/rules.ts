import { hyphenDay, hyphenMoment, readableDay, storedMoment } from '#protocol/dates';
import { isOn } from '#protocol/is-on';

/** A rule as a row of the list. */
export interface AudienceRuleRow {
  readonly Rule_Code: string;
  readonly Rule_Name: string;
  readonly Rule_Description?: string;
  /** The names of its audience and of its condition. */
  readonly Audience_Master?: string;
  readonly Rule_Condition_Master?: string;
  readonly FromDate?: string;
  readonly EndDate?: string;
  readonly Is_Active?: unknown;
  readonly Is_MailSend?: unknown;
  readonly OneTimeAssign?: unknown;
  readonly ProgressiveAssignment?: unknown;
}

export interface RuleAudience {
  readonly Audience_Code: string;
  readonly Audience_Name: string;
}

/** The event from which a progressive rule counts its days. */
export interface ProgressiveFilter {
  readonly Filter_Code: string;
  readonly Filter_Name: string;
}

type StoredNumber = number | string;

/** An assignment as the server sends it. */
export interface StoredAssignment {
  readonly AudienceAssignment_Code?: string;
  readonly assignmentModule_Code: string;
  readonly assignmentModule?: string;
  readonly objectID: number | string;
  readonly objectName?: string;
  readonly selectAll?: unknown;
  readonly catalog?: unknown;
  readonly expireINDays?: StoredNumber;
  readonly expireOn?: string;
  readonly noOfAssignments?: StoredNumber;
  readonly Days?: StoredNumber;
  readonly OnDate?: string;
  readonly isRecommended?: unknown;
  readonly isAssignment?: unknown;
  readonly dueDays?: StoredNumber;
  readonly dueDate?: string;
  readonly OnBasisOf?: string;
}

/** The audience of a rule, and what it assigns when. */
export interface TargetedAudience {
  readonly Audience_Code?: string;
  readonly Rule_Condition_Code?: string;
  readonly Data?: readonly StoredAssignment[];
}

/**
 * The end of a period: after so many days, or at a moment such as 2026-03-09T14:05:00; "" for none.
 */
export interface End {
  readonly days: string;
  readonly on: string;
}

export const noEnd: End = { days: '', on: '' };

/** Something that a rule assigns. */
export interface RuleObject {
  /** The code by which the server deletes it; "" until it is saved. */
  readonly code: string;
  readonly moduleCode: string;
  readonly moduleName: string;
  /** The object's id. For points, their number. */
  readonly objectID: string;
  readonly objectName: string;
  /** Whether it was chosen together with all objects of its module. */
  readonly selectAll: boolean;
  readonly catalog: boolean;
  readonly isRecommended: boolean;
  readonly isAssignment: boolean;
  readonly noOfAssignments: string;
  readonly expiry: End;
  readonly due: End;
  /** When a progressive rule assigns it. */
  readonly start: End;
}

export function readRuleObject(row: StoredAssignment): RuleObject {
  const end = (days: StoredNumber | undefined, on: string | undefined): End => ({
    days: String(days ?? ''),
    on: storedMoment(on),
  });
  return {
    code: row.AudienceAssignment_Code ?? '',
    moduleCode: row.assignmentModule_Code,
    moduleName: row.assignmentModule ?? '',
    objectID: String(row.objectID),
    objectName: row.objectName ?? '',
    selectAll: isOn(row.selectAll),
    catalog: isOn(row.catalog),
    isRecommended: isOn(row.isRecommended),
    isAssignment: isOn(row.isAssignment),
    noOfAssignments: String(row.noOfAssignments ?? ''),
    expiry: end(row.expireINDays, row.expireOn),
    due: end(row.dueDays, row.dueDate),
    start: end(row.Days, row.OnDate),
  };
}

/** A day such as 2026-03-09 as rules store it. `order` says how the user writes days. */
export function validityText(day: string, order: string): string | null {
  if (!day) return null;
  return ['2', '3'].includes(order) ? readableDay(day, order) : hyphenDay(day);
}

/** Modules whose objects are earned, not learned, so that the catalogue never offers them. */
export const earnedModules: readonly string[] = ['Points', 'Badges', 'Avatars'];

/**
 * The objects of a rule as the server reads them: modules joined by "|", each with its code, "#"
 * and its objects, which are joined by "," and have thirteen fields joined by "~".
 * `progressiveFilter` is undefined for rules that aren't progressive.
 */
export function rulesData(
  objects: readonly RuleObject[],
  progressiveFilter: string | undefined,
): string {
  const modules = new Map<string, string[]>();
  for (const object of objects) {
    const own = modules.get(object.moduleCode) ?? [];
    own.push(objectText(object, progressiveFilter));
    modules.set(object.moduleCode, own);
  }
  return [...modules].map(([code, own]) => `${code}#${own.join()}`).join('|');
}

function objectText(object: RuleObject, progressiveFilter: string | undefined): string {
  const { due, expiry } = object;
  const start = progressiveFilter === undefined ? noEnd : object.start;
  return [
    object.objectID,
    object.selectAll,
    object.catalog && !earnedModules.includes(object.moduleName),
    expiry.days,
    hyphenMoment(expiry.on),
    object.noOfAssignments,
    start.days,
    hyphenDay(start.on),
    progressiveFilter,
    object.isRecommended,
    object.isAssignment,
    due.days,
    hyphenMoment(due.on),
  ]
    .map((value) => (value === '' || value === undefined ? 'null' : value))
    .join('~');
}
