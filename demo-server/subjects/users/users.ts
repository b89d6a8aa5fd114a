/*
 * Gives administrators the list of users that a search finds, and lets them lock or unlock
 * accounts. The search takes its people from findUsers and reshapes them for the reply, while
 * changeLocks writes the new state straight into the tenant's account objects. The same pages
 * array makes the menu entry and is handed to onPages together with the lock handler.
 */
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Call, Subject } from '#demo-server/world';
import { type FoundUsers, learningIntervention } from '#protocol/learning-path-admin/paths';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { type LockRequest, UserImport } from '#protocol/users/paths';

const pages = [page('users/list', 'People', 'Search users', { id: 100 })];

/**
 * Masters is a flat list beside Users: a person with three masters adds three rows, tied to him by
 * Ref_User_ID, and one without masters adds none.
 */
function foundUsers({ tenant, body }: Call): FoundUsers {
  const found = findUsers(tenant, body as ReportSearchObject);
  return {
    Users: found.map(({ person, joined, state }) => ({
      UserCode: person.UserCode,
      FirstName: person.FirstName,
      LastName: person.LastName,
      DateOfJoining: joined,
      Ref_User_ID: person.id,
      UserEmail: person.Email,
      UserType: person.UserType,
      Active: state !== 'deactivated',
    })),
    Masters: found.flatMap(({ person }) =>
      person.UserMasters.map(({ UserMaster_Name, UserMasterData_Name }) => ({
        Ref_User_ID: person.id,
        MasterName: UserMaster_Name,
        UserMaster: UserMasterData_Name,
      })),
    ),
  };
}

/** Locks accounts or unlocks them. Closed ones stay closed. */
function changeLocks({ tenant, body }: Call): string {
  const { UserIDs, Action } = body as LockRequest;
  // The ids come as one text: "12,15" becomes 12 and 15, since person.id is compared as a number.
  const ids = new Set(UserIDs.split(',').map(Number));
  const [from, to] =
    Action === 'LOCK' ? (['active', 'locked'] as const) : (['locked', 'active'] as const);
  for (const account of [...tenant.accounts, ...tenant.staff]) {
    if (ids.has(account.person.id) && account.state === from) account.state = to;
  }
  return Action === 'LOCK' ? 'USERLOCK' : 'USERUNLOCK';
}

export const userList: Subject = {
  pages,
  administrators: {
    [`POST ${learningIntervention.usersList}`]: foundUsers,
    [`POST ${UserImport.LockUnlockUsers}`]: onPages('edit', pages, changeLocks),
  },
};
