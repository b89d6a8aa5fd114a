import { couponRows } from '#demo-server/subjects/reports/coupon-records';
import { courseRows } from '#demo-server/subjects/reports/course-records';
import {
  fileAddress,
  mailReport,
  type Table,
  type Cell,
} from '#demo-server/subjects/reports/report-files';
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { AdminReport, type ReportUser, type ReportUserMaster } from '#protocol/reports/paths';

export type Row = Readonly<Record<string, Cell>>;

/** Returns a user's rows in a report. */
export type Records = (tenant: Tenant, account: Account, request: Row) => readonly Row[];

/** The members of a row that describe its user. A preview of users has only these. */
const userPart = new Set([
  'DomainID',
  'SearchBy',
  'SearchValue',
  'MasterDataIDs',
  'ReportName',
  'ReportType',
]);

/** A user as reports describe him. */
export function userOf({ person, joined, state }: Account): ReportUser {
  return {
    Ref_User_ID: person.id,
    Salutation: person.Salutation,
    FirstName: person.FirstName,
    MiddleName: person.MiddleName,
    LastName: person.LastName,
    UserCode: person.UserCode,
    UserEmail: person.Email,
    UserType: person.UserType,
    DateOfJoining: joined,
    Active: state !== 'deactivated',
  };
}

/** A user's values in the user masters; "NA" for a department that he doesn't have. */
export function mastersOf({ person }: Account): ReportUserMaster[] {
  const own = person.UserMasters.map(({ UserMaster_Name, UserMasterData_Name }) => ({
    Ref_User_ID: person.id,
    MasterName: UserMaster_Name,
    UserMaster: UserMasterData_Name,
  }));
  const hasDepartment = own.some(({ MasterName }) => MasterName === 'Department');
  const none = { Ref_User_ID: person.id, MasterName: 'Department', UserMaster: 'NA' };
  return hasDepartment ? own : [...own, none];
}

function tableOf(users: readonly Account[], rowsOf: (account: Account) => readonly Row[]): Table {
  const rows = users.flatMap((account) =>
    rowsOf(account).map((row) => ({
      UserCode: account.person.UserCode,
      Name: account.person.full_name,
      ...row,
    })),
  );
  const columns = Object.keys(rows[0] ?? { 'No records': '' });
  return [columns, ...rows.map((row: Row) => columns.map((column) => row[column]))];
}

/** Answers with users, their records, a file, or a mailed link, as the request's type says. */
export function report(records: Records, isSecret = false) {
  return (call: Call) => {
    const { tenant, account } = call;
    const request = call.body as Row;
    const users = findUsers(tenant, request);
    const rowsOf = (user: Account) => records(tenant, user, request);
    const name = String(request['ReportName'] ?? 'Report');
    if (request['ReportType'] === 'DOWNLOAD')
      return { Response: fileAddress(call, name, tableOf(users, rowsOf)) };
    if (request['ReportType'] !== 'PREVIEW') {
      if (account) mailReport(call, account, name, tableOf(users, rowsOf), isSecret);
      return null;
    }
    if (Object.keys(request).every((member) => userPart.has(member)))
      return { users: users.map(userOf), userMasters: users.flatMap(mastersOf) };
    return users.map((user) => {
      const rows = rowsOf(user);
      return {
        ...emptied(rows[0]),
        ...userOf(user),
        ...mastersWithin(user, name),
        courseIndividualReport: rows,
      };
    });
  };
}

/** The members of a record, to stand before the user's: grids show columns in the rows' order. */
function emptied(record: Row = {}): Row {
  return Object.fromEntries(Object.keys(record).map((name) => [name, '']));
}

/** A user's values as one text, for reports that want them so. */
function mastersWithin(user: Account, reportName: string) {
  const userMasters = mastersOf(user);
  if (reportName !== 'COURSEFEEDBACKREPORT') return { userMasters };
  const pairs = userMasters.map((one) => `${one.MasterName}:${one.UserMaster ?? ''}|`);
  return { UserMasterDetails: pairs.join('') };
}

export const reportRequests: Subject = {
  administrators: {
    [`POST ${AdminReport.ElearnReports}`]: report(courseRows),
    [`POST ${AdminReport.LearningInterventionsUserList}`]: report(() => []),
    [`POST ${AdminReport.couponCodeReport}`]: report(couponRows, true),
  },
};
