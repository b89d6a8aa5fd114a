/*
 * Offers the values for fields that users have to complete, and stores their answers in their
 * records. Names of fields and masters are compared without spaces and case throughout, because
 * clients and records may spell them differently. Visitors choose from registration values or
 * public lists, signed-in users from the tenant's masters.
 */
import { openMasters } from '#demo-server/subjects/sign-in/user-fields';
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Account, Call, Subject } from '#demo-server/world';
import { AnnualDeclaration } from '#protocol/home/paths';

interface MasterAnswer {
  readonly MasterName: string;
  readonly MasterDataName: string;
}

/**
 * "User Type" and "usertype" both become "usertype".
 */
const plain = (name: string) => name.replace(/\s/g, '').toLowerCase();

function findMaster({ tenant }: Call, name: string) {
  return mastersOf(tenant).find(({ KeyName }) => plain(KeyName) === plain(name));
}

/** The values that visitors may choose from: those of the registration, else of a public list. */
function offeredToVisitors({ tenant }: Call, name: string) {
  const { definitions, values } = definitionsOf(tenant);
  const master = definitions.find(
    ({ isMaster, isActive, record, name: own }) =>
      isMaster && isActive && Boolean(record['viewOnRegisterPage']) && plain(own) === plain(name),
  );
  // The public lists are keyed by the plain form of the name; an unknown name gives an empty list.
  if (!master) return openMasters[plain(name)] ?? [];
  // Only the first parent is passed on, and 0 stands for none.
  return values
    .filter((value) => value.isActive && value.master === master.id)
    .map(({ id, name: Name, parents }) => ({
      Id: Number(id),
      Name,
      PerentID: Number(parents[0] ?? 0),
    }));
}

/** The types of users, which no user master has. */
const userTypes = ['User', 'Admin'].map((Name, i) => ({ Id: i + 1, Name, PerentID: -1 }));

function readChoices(call: Call) {
  const name = call.query.get('MasterName') ?? '';
  const parent = Number(call.query.get('PerentID'));
  if (call.account && plain(name) === 'usertype') return [{ MasterData: userTypes }];
  // Signed-in users also fall back to the visitors' values when the tenant has no such master.
  const master = call.account && findMaster(call, name);
  if (!master) {
    const open = offeredToVisitors(call, name);
    // A missing or zero parent switches the filter off, as it is below 1.
    return [{ MasterData: open.filter(({ PerentID }) => parent < 1 || PerentID === parent) }];
  }
  const MasterData = master.FilterCol.map(({ MasterDataID, MasterDataName }) => ({
    Id: MasterDataID,
    PerentID: 0,
    Name: MasterDataName,
  }));
  return [{ MasterData }];
}

/** Fills in empty fields of the caller's record. Others stay as they are. */
function saveAnswers(call: Call) {
  const account = call.account as Account;
  const { Masters, ...fields } = call.body as { Masters: readonly MasterAnswer[] };
  const answers = new Map<string, unknown>(
    Object.entries(fields).map(([name, value]) => [plain(name), value]),
  );
  // Only members that are exactly an empty text get filled, under the record's own spelling.
  // Answers that match no member are ignored, so no new members appear.
  const given = Object.entries(account.person).flatMap(([name, known]) => {
    const answer = answers.get(plain(name));
    return known === '' && answer ? [[name, answer] as const] : [];
  });
  const UserMasters = account.person.UserMasters.map((row) => {
    const answer = Masters.find(
      ({ MasterName }) => plain(MasterName) === plain(row.UserMaster_Name),
    );
    // The value's name must match exactly. Without an answer or a known value the row stays as it
    // was; otherwise its id and name change together.
    const value = findMaster(call, row.UserMaster_Name)?.FilterCol.find(
      ({ MasterDataName }) => MasterDataName === answer?.MasterDataName,
    );
    return value
      ? {
          ...row,
          Ref_UserMasterData_ID: Number(value.MasterDataID),
          UserMasterData_Name: value.MasterDataName,
        }
      : row;
  });
  // Puts a new object in place of the old person, so a reference taken earlier still shows the old
  // values.
  account.person = { ...account.person, ...Object.fromEntries(given), UserMasters };
  return { message: 'USER DEATILS UPDATE SUCCESSFULLY' };
}

/** Data that users must fill in after their sign-in. */
export const mandatoryData: Subject = {
  visitors: { [`GET ${AnnualDeclaration.getMasterData}`]: readChoices },
  users: {
    [`POST ${AnnualDeclaration.postMasterData}`]: saveAnswers,
  },
};
