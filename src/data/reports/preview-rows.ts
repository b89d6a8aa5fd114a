import { listOf } from '#protocol/list-of';
import type { ReportUser, ReportUserMaster } from '#protocol/reports/paths';
import { type ReportRow, userRow } from './report-filter-util';

/** The users that a filter selects: a list with their masters in it, or both beside each other. */
export type PreviewReply = readonly ReportUser[] | UsersAndMasters | '' | null;

interface UsersAndMasters {
  readonly users?: readonly ReportUser[] | null;
  readonly userMasters?: readonly ReportUserMaster[] | null;
}

/** What a preview of users never shows. */
export const unseenColumns = ['Ref_User_ID', 'Salutation', 'FirstName', 'MiddleName', 'LastName'];

export function previewRows(reply: PreviewReply): ReportRow[] {
  const isBoth = typeof reply === 'object' && reply !== null && !('length' in reply);
  const { users, userMasters }: UsersAndMasters = isBoth ? reply : { users: listOf(reply) };
  const mastersOf = mastersByUser(listOf(userMasters));
  return listOf(users).map((user) => userRow(user, user.userMasters ?? mastersOf(user)));
}

/** Finds a user's rows; his id may come as a number or as its digits. */
export function mastersByUser<Row extends ReportUserMaster>(
  rows: readonly Row[],
): (user: Pick<ReportUser, 'Ref_User_ID'>) => readonly Row[] {
  const users = new Map<unknown, Row[]>();
  for (const row of rows) {
    const id = keyOf(row);
    const own = users.get(id);
    if (own) own.push(row);
    else users.set(id, [row]);
  }
  return (user) => users.get(keyOf(user)) ?? [];
}

/** A number wherever it is one: a hundred thousand texts would take their time. */
function keyOf({ Ref_User_ID: id }: Pick<ReportUser, 'Ref_User_ID'>): unknown {
  if (typeof id === 'number') return id;
  const number = Number(id || NaN);
  return Number.isNaN(number) ? id : number;
}
