import { mastersByUser } from '../reports/preview-rows';
import type { FoundUser, FoundUsers } from '#protocol/learning-path-admin/paths';

/** A user as the grid shows him. He has a field for each of his masters too, under its name. */
export type UserRow = Omit<FoundUser, 'FirstName' | 'LastName'> & { readonly UserName: string };

export function userRows({ Users = [], Masters = [] }: FoundUsers): UserRow[] {
  const mastersOf = mastersByUser(Masters);
  return Users.map(({ FirstName, LastName, ...user }) => ({
    ...Object.fromEntries(
      mastersOf(user).map(({ MasterName, UserMaster }) => [MasterName, UserMaster]),
    ),
    ...user,
    UserName: `${FirstName} ${LastName}`,
  }));
}

/** The names of all masters that the users belong to, each once. */
export function masterNames({ Masters = [] }: FoundUsers): string[] {
  return [...new Set(Masters.map(({ MasterName }) => MasterName))];
}
