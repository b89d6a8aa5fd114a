import { mastersByUser } from '../reports/preview-rows';
import type { FoundUser, FoundUsers } from '#protocol/learning-path-admin/paths';

/** A user as the grid shows him. He has a field for each of his masters too, under its name. */
export type UserRow = Omit<FoundUser, 'FirstName' | 'LastName'> & { readonly UserName: string };

export function userRows(found: FoundUsers | null): UserRow[] {
  const { Users = [], Masters = [] } = found ?? {};
  const mastersOf = mastersByUser(Masters);
  return Users.map((user) => {
    const row: Record<string, unknown> = {};
    // Loops, since there may be ten thousand users.
    for (const { MasterName, UserMaster } of mastersOf(user)) row[MasterName] = UserMaster;
    for (const name of Object.keys(user) as (keyof FoundUser)[])
      if (name !== 'FirstName' && name !== 'LastName') row[name] = user[name];
    row['UserName'] = [user.FirstName, user.LastName].filter(Boolean).join(' ');
    return row as unknown as UserRow;
  });
}

/** The names of all masters that the users belong to, each once. */
export function masterNames(found: FoundUsers | null): string[] {
  return [...new Set((found?.Masters ?? []).map(({ MasterName }) => MasterName))].filter(Boolean);
}
