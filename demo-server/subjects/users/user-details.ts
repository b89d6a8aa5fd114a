/*
 * Reads and saves users for an editor with fixed fields. Reading turns an account into a flat
 * record on top of the defaults in newUser; saving goes the other way and either changes the
 * account in place or has putAccount make one. Birthdays have no place in the account, so both
 * directions share a map by user id. Staff are covered as well as learners.
 */
import { perTenant } from '#demo-server/memory';
import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { idsIn } from '#demo-server/subjects/users/definitions';
import { mastersWith } from '#demo-server/subjects/users/user-values';
import type { Call, Subject, Tenant } from '#demo-server/world';
import { dayText, yearFirst } from '#protocol/dates';
import { dateFormats } from '#protocol/home/profile';
import { addmodifyuser } from '#protocol/users/paths';
import { newUser, type UserDetailsRecord } from '#protocol/users/user-details';
import { dayEndText, recordDay } from '#protocol/users/user-record';

const pages = [
  page('users/details', 'People', 'User details'),
  page('users/basicdetails', 'People', 'Basic user details'),
];

/** Birthdays by user id. */
const birthdaysOf = perTenant(() => new Map<number, UserDetailsRecord['DateOfBirth']>());

const everybody = ({ accounts, staff }: Tenant) => [...accounts, ...staff];

/**
 * Gives a list with the one matching user, or an empty list. A missing UserID becomes 0 and so
 * finds only a user with that id.
 */
function details({ tenant, query }: Call): UserDetailsRecord[] {
  return everybody(tenant)
    .filter(({ person }) => person.id === Number(query.get('UserID')))
    .map(({ person, joined, authorityIDs, reportsTo = '', state }) => ({
      ...newUser,
      DateOfBirth: birthdaysOf(tenant).get(person.id) ?? newUser.DateOfBirth,
      ReportingAuthority: reportsTo,
      Ref_User_ID: person.id,
      UserCode: person.UserCode,
      Salutation: person.Salutation,
      FirstName: person.FirstName,
      MiddleName: person.MiddleName,
      LastName: person.LastName,
      MobileNumber: person.MobileNumber,
      EmailID: person.Email,
      Address: person.Address,
      UserImage: person.UserPhoto,
      Password: '', // never sent
      DateOfJoining: dayEndText(dayText(yearFirst(joined) ?? new Date())),
      UserType: person.UserType,
      UserAccessLevel: person.userAccessLevel,
      AuthorityIDs: authorityIDs.join(),
      UserMasterDataIDs: person.UserMasters.map((one) => one.Ref_UserMasterData_ID)
        .filter(Boolean)
        .join(),
      TimeZoneID: person.TimeZoneID,
      DateFormateID: person.DateFormateID,
      Ref_Domain_ID: tenant.domainID,
      UserActive: state !== 'deactivated',
    }));
}

function save({ tenant, body }: Call): string {
  const sent = body as UserDetailsRecord;
  // An id that belongs to nobody means that the record is for a new user.
  const known = everybody(tenant).find(({ person }) => person.id === sent.Ref_User_ID);
  // Compares with everybody but the user being saved, who may keep their own code and address.
  // Case and outer spaces of the sent value don't count.
  const isTaken = (name: 'Email' | 'UserCode', value: string) =>
    everybody(tenant).some(
      (one) => one !== known && one.person[name].toLowerCase() === value.trim().toLowerCase(),
    );
  // Both checks come before any change, so a refused record leaves the user as it was. If code and
  // address are both taken, the code is reported.
  if (isTaken('UserCode', sent.UserCode)) return 'USERCODEEXISTS';
  if (isTaken('Email', sent.EmailID)) return 'EMAILIDEXISTS';
  const { Salutation, FirstName, MiddleName, LastName, MobileNumber, Address } = sent;
  // The ids count from 1: id 1 takes dateFormats[0]. An id outside the list takes the first format
  // too.
  const DateFormat = dateFormats[sent.DateFormateID - 1] ?? dateFormats[0];
  // An empty type or level keeps what a known user has and becomes "User" for a new one. Empty
  // parts of the name are dropped, so "Edda", "" and "Maas" give "Edda Maas" with a single space.
  const person = {
    ...{ Salutation, FirstName, MiddleName, LastName, MobileNumber, Address, DateFormat },
    full_name: [FirstName, MiddleName, LastName].filter(Boolean).join(' '),
    Email: sent.EmailID,
    UserCode: sent.UserCode,
    UserPhoto: sent.UserImage,
    UserType: sent.UserType || (known?.person.UserType ?? 'User'),
    userAccessLevel: sent.UserAccessLevel || (known?.person.userAccessLevel ?? 'User'),
    TimeZoneID: sent.TimeZoneID,
    DateFormateID: sent.DateFormateID,
    UserMasters: mastersWith(tenant, sent.UserMasterDataIDs, known?.person.UserMasters),
  };
  // The editor gets an empty password when it loads a user, so an empty one coming back must keep
  // the stored one. A record without a usable day of joining gets today.
  const own = {
    password: sent.Password || known?.password || '',
    joined: `${recordDay(sent.DateOfJoining) || dayText(new Date())}T00:00:00`,
    authorityIDs: idsIn(sent.AuthorityIDs).map(Number),
    reportsTo: sent.ReportingAuthority,
  };
  // Changes the same object that the tenant's lists hold. The old person is spread first, so that
  // the id and whatever else the form lacks survive.
  if (known) Object.assign(known, own, { person: { ...known.person, ...person } });
  const account = known ?? putAccount(tenant, person, { ...own, isNew: false, state: 'active' });
  // Has to come last, since a new user has an id only after putAccount.
  birthdaysOf(tenant).set(account.person.id, sent.DateOfBirth);
  return known ? 'USERMODIFIED' : 'USERADDED';
}

/** The editor for users with a fixed set of fields. */
export const userDetails: Subject = {
  pages,
  administrators: {
    [`GET ${addmodifyuser.UserDetail}`]: onPages('view', pages, details),
    [`POST ${addmodifyuser.getUserDetails}`]: onPages('edit', pages, save),
  },
};
