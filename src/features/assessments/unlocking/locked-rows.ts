import { withRecords } from '#data/reports/assigned-records';
import { type ReportField, requestNames, textOf } from '#data/reports/report-fields';
import {
  lockedFilters,
  type LockedAssessmentQuery,
  type LockedAssessmentRecord,
  type LockedAssessmentReply,
} from '#protocol/assessments/unlocking';
import { isOn } from '#protocol/is-on';
import type { FilterChoice } from '#ui/report-frame/filter-blocks';

/** A locked assessment with its learner. */
export type LockedAssessmentRow = Readonly<Record<string, unknown>> &
  Omit<LockedAssessmentRecord, 'AssessmentActive' | 'AssessmentMandatory'>;

/** The user masters that have columns. */
const masters = {
  country: 'Country',
  State: 'State',
  City: 'City',
  Department: 'Department',
  Designation: 'Designation',
} as const;

const yesNo = (flag: unknown) => (isOn(flag) ? 'Yes' : 'No');

/** A row with its id as text, since that may arrive as number. */
const byText = <Row extends { readonly Ref_User_ID?: number | string }>(row: Row) => ({
  ...row,
  Ref_User_ID: String(row.Ref_User_ID),
});

/** A row for each locked assessment of each user. */
export function lockedRows(reply: LockedAssessmentReply | null): LockedAssessmentRow[] {
  const { lockedAssessment = [], userMasters = [], users = [] } = reply ?? {};
  const values = new Map(
    userMasters.map((one) => [`${one.Ref_User_ID} ${one.MasterName}`, one.UserMaster]),
  );
  return withRecords(users.map(byText), lockedAssessment.map(byText)).map(([user, locked]) => {
    const own = Object.entries(masters).map(([column, master]) => [
      column,
      values.get(`${user.Ref_User_ID} ${master}`) || '-',
    ]);
    return {
      Active: yesNo(user.Active),
      DateOfJoining: user.DateOfJoining,
      Name: `${textOf(user['FirstName'])} ${textOf(user['LastName'])}`,
      UserCode: user.UserCode,
      UserEmail: user.UserEmail,
      UserType: user.UserType,
      ...(Object.fromEntries(own) as Record<keyof typeof masters, string>),
      ...locked,
      AssessmentActive: yesNo(locked.AssessmentActive),
      AssessmentLevel: locked.AssessmentLevel ?? '-',
      AssessmentMandatory: yesNo(locked.AssessmentMandatory),
    };
  });
}

const heeded: ReadonlySet<string> = new Set(lockedFilters);

/** Whether the search can use one of the tenant's filters. */
export function narrowsLocked(field: ReportField): boolean {
  // This filter only limits the choice of competencies.
  if (field.name === 'CompetencyType') return true;
  return requestNames(field).some((name) => heeded.has(name));
}

/**
 * The search request for the values of the filters. Filters that the tenant doesn't have are left
 * out.
 */
export function lockedQuery({ learning, records, users }: FilterChoice): LockedAssessmentQuery {
  const unused = { UserFieldCode: '', UserFieldValue: '', AudienceIDs: '' };
  const wanted: Readonly<Record<string, unknown>> = {
    ...users,
    ...learning,
    ...records,
    ...unused,
  };
  const used = lockedFilters.filter((name) => wanted[name] !== undefined);
  return Object.fromEntries(used.map((name) => [name, wanted[name]]));
}
