import type { FoundUser, FoundUsers } from '#protocol/learning-path-admin/paths';

/** A user as the grid shows him. He has a field for each of his masters too, under its name. */
export type UserRow = Omit<FoundUser, 'FirstName' | 'LastName'> & { readonly UserName: string };

export function userRows({ Users, Masters }: FoundUsers): UserRow[] {
  const masters = new Map<number, Record<string, string>>();
  for (const { Ref_User_ID, MasterName, UserMaster } of Masters) {
    const own = masters.get(Number(Ref_User_ID)) ?? {};
    masters.set(Number(Ref_User_ID), Object.assign(own, { [MasterName]: UserMaster }));
  }
  return Users.map(({ FirstName, LastName, ...user }) => ({
    ...masters.get(user.Ref_User_ID),
    ...user,
    UserName: `${FirstName} ${LastName}`,
  }));
}

/** The names of all masters that the users belong to, each once. */
export function masterNames({ Masters }: FoundUsers): string[] {
  return [...new Set(Masters.map(({ MasterName }) => MasterName))];
}
