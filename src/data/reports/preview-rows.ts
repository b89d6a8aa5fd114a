import type { ReportUser, ReportUserMaster } from '#protocol/reports/paths';
import { type ReportRow, userRow } from './report-filter-util';

/** The users that a filter selects: a list with their masters in it, or both beside each other. */
export type PreviewReply =
  | readonly ReportUser[]
  | {
      readonly users?: readonly ReportUser[];
      readonly userMasters?: readonly ReportUserMaster[];
    };

const unseen = new Set(['Ref_User_ID', 'Salutation', 'FirstName', 'MiddleName', 'LastName']);

export function previewRows(reply: PreviewReply): ReportRow[] {
  const { users = [], userMasters = [] } = 'length' in reply ? { users: reply } : reply;
  const masters = mastersByUser(userMasters);
  return users.map((user) => {
    const own = user.userMasters ?? masters.get(Number(user.Ref_User_ID));
    const members = Object.entries(userRow(user, own));
    return Object.fromEntries(members.filter(([name]) => !unseen.has(name)));
  });
}

export function mastersByUser<Row extends ReportUserMaster>(
  rows: readonly Row[],
): ReadonlyMap<number, readonly Row[]> {
  const users = new Map<number, Row[]>();
  for (const row of rows) {
    const id = Number(row.Ref_User_ID);
    const own = users.get(id);
    if (own) own.push(row);
    else users.set(id, [row]);
  }
  return users;
}
