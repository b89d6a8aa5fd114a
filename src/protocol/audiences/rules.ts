import { hyphenDay, hyphenMoment, readableDay, storedMoment } from '#protocol/dates';
import { isOn } from '#protocol/is-on';

/** A rule as its list tells it. */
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

/** What a progressive rule counts its days from. */
export interface ProgressiveFilter {
  readonly Filter_Code: string;
  readonly Filter_Name: string;
}

type StoredNumber = number | string;

/** An assignment as the service tells it. */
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

/** What a rule assigns, and to whom when. */
export interface TargetedAudience {
  readonly Audience_Code?: string;
  readonly Rule_Condition_Code?: string;
  readonly Data?: readonly StoredAssignment[];
}

/** So many days from then, or a moment such as 2026-03-09T14:05:00; "" for none. */
export interface End {
  readonly days: string;
  readonly on: string;
}

export const noEnd: End = { days: '', on: '' };

/** Something that a rule assigns. */
export interface RuleObject {
  /** What deletes it at the server; "" until it is saved. */
  readonly code: string;
  readonly moduleCode: string;
  readonly moduleName: string;
  /** Of points, how many. */
  readonly objectID: string;
  readonly objectName: string;
  /** Whether it came with all objects of its module. */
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

/** A day such as 2026-03-09 as rules are saved with; `order` is that of the user's days. */
export function validityText(day: string, order: string): string | null {
  if (!day) return null;
  return ['2', '3'].includes(order) ? readableDay(day, order) : hyphenDay(day);
}

/** Modules whose objects are earned, not learned: the catalogue never has them. */
export const earnedModules: readonly string[] = ['Points', 'Badges', 'Avatars'];

/**
 * The objects as the service reads them: modules between "|", each its code, "#" and its objects
 * between ","; thirteen fields between "~". `progressiveFilter` is undefined for rules that aren't
 * progressive.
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
