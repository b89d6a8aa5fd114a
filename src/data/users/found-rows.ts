import { mastersByUser } from '../reports/preview-rows';
import type { FoundUser, FoundUsers } from '#protocol/learning-path-admin/paths';

/** A user as the grid shows him. He has a field for each of his masters too, under its name. */
export type UserRow = Omit<FoundUser, 'FirstName' | 'LastName'> & { readonly UserName: string };

export function userRows(found: FoundUsers | null): UserRow[] {
  const { Users = [], Masters = [] } = found ?? {};
  const mastersOf = mastersByUser(Masters);
  return Users.map(({ FirstName, LastName, ...user }) => ({
    ...Object.fromEntries(
      mastersOf(user).map(({ MasterName, UserMaster }) => [MasterName, UserMaster]),
    ),
    ...user,
    UserName: [FirstName, LastName].filter(Boolean).join(' '),
  }));
}

/** The names of all masters that the users belong to, each once. */
export function masterNames(found: FoundUsers | null): string[] {
  return [...new Set((found?.Masters ?? []).map(({ MasterName }) => MasterName))].filter(Boolean);
}
