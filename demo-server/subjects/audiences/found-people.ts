/*
 * Searches a tenant's people for administrators in two stages. Joining dates, the active flag and
 * master values go to findUsers, and the search word is then matched here against the code or the
 * full name.
 */
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Call, Subject } from '#demo-server/world';
import type { PersonFound } from '#protocol/audiences/user-search';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';

function foundPeople({ tenant, query }: Call): PersonFound[] {
  const read = (name: string) => query.get(name) ?? '';
  const word = read('SearchParam').toLowerCase();
  const [from, to] = [read('FromDate'), read('ToDate')];
  const conditions = [
    ...(from && to ? [['DateOfJoining', `${from}#${to}`]] : []),
    ...(read('Flag') ? [['Active', read('Flag') === 'Active' ? 'Yes' : 'No']] : []),
  ];
  // Fields and values are parallel lists, so both come from the same array in the same order. With
  // both dates and the flag "Active", the fields are "DateOfJoining,Active" and the values end in
  // "~#Yes". A range with one end missing is left out.
  const found = findUsers(tenant, {
    SearchBy: conditions.map(([field]) => field).join(),
    SearchValue: conditions.map(([, value]) => value).join('~#'),
    MasterDataIDs: read('MasterData'),
  });
  return found
    .map(({ person }) => ({
      Ref_User_ID: person.id,
      UserCode: person.UserCode,
      UserName: `${person.FirstName} ${person.LastName}`,
      Masters: person.UserMasters.map(({ UserMaster_Name, UserMasterData_Name }) => ({
        MasterName: UserMaster_Name,
        UserMaster: UserMasterData_Name,
      })),
    }))
    .filter(({ UserCode, UserName }) =>
      (read('SearchBy') === 'UserCode' ? UserCode : UserName).toLowerCase().includes(word),
    );
}

export const peopleSearch: Subject = {
  administrators: { [`GET ${AdminLearningPath.getUserList}`]: foundPeople },
};
