/*
 * Searches, shows and saves users by the fields that the tenant's definitions ask for. The same
 * set of asked definitions decides which fields the form shows, which values a search returns and
 * which stored values a save may replace. The save is kept apart from its request handler, because
 * the import of sheets calls it for each row too. Rights are checked in the handlers, not in the
 * save itself.
 */
import { openFields } from '#demo-server/subjects/coaching/sign-in';
import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { userFields } from '#demo-server/subjects/sign-in/user-fields';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { definitionsOf, idsIn } from '#demo-server/subjects/users/definitions';
import { askedDefinitions, fieldRow } from '#demo-server/subjects/users/field-rows';
import { findUsers } from '#demo-server/subjects/users/find-users';
import { keepOthers, mastersWith, valuesOf } from '#demo-server/subjects/users/user-values';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { addmodifyuser, addModifyUserFields } from '#protocol/users/paths';
import type { UserFieldDetails, UserFieldRecord, UsersByField } from '#protocol/users/user-record';

const pages = [page('users/addmodify', 'People', 'Add and change users')];

/** Pages whose forms have the same fields. */
const formPages = [...pages, page('users/details', 'People', 'User details')];

const everybody = ({ accounts, staff }: Tenant) => [...accounts, ...staff];

const asked = (tenant: Tenant) => askedDefinitions(definitionsOf(tenant));

/**
 * The number of fields is the place of those without a sequence of their own: among 8 fields, such
 * a one gets 8.
 */
const configuration = ({ tenant }: Call) =>
  asked(tenant).map((one, _, all) => fieldRow(one, all.length));

/**
 * Replies with two flat lists, one row per value and one per master, tied to their users by
 * Ref_User_ID. The map of names also serves as the filter: values of fields that the form doesn't
 * ask for are left out.
 */
function search({ tenant, body }: Call): UsersByField {
  const found = findUsers(tenant, body as ReportSearchObject);
  const names = new Map(asked(tenant).map(({ id, name }) => [id, name]));
  return {
    Users: found.flatMap((account) =>
      valuesOf(tenant, account)
        .filter(({ userFieldCode }) => names.has(String(userFieldCode)))
        .map((row) => ({
          Ref_User_ID: account.person.id,
          UserFieldName: names.get(String(row.userFieldCode)) ?? '',
          UserFieldStartValue: row.userFieldStartValue,
          UserFieldEndValue: row.userFieldEndValue,
        })),
    ),
    Masters: found.flatMap(({ person }) =>
      person.UserMasters.map((one) => ({
        Ref_User_ID: person.id,
        MasterName: one.UserMaster_Name,
        UserMaster: one.UserMasterData_Name,
        UserMasterID: one.Ref_UserMaster_ID,
      })),
    ),
  };
}

/**
 * Unlike the search, this gives all values from valuesOf, also those of fields outside the form.
 */
function details({ tenant, query }: Call): UserFieldDetails[] {
  return everybody(tenant)
    .filter(({ person }) => person.id === Number(query.get('UserID')))
    .map((account) => ({
      ref_User_ID: account.person.id,
      authorityIDs: account.authorityIDs.join(),
      userMasterDataIDs: account.person.UserMasters.map((one) => one.Ref_UserMasterData_ID)
        .filter(Boolean)
        .join(),
      userFieldMapping: valuesOf(tenant, account),
    }));
}

/** Saves a user. Fields of the form that the record leaves out are emptied. */
export function saveRecord(tenant: Tenant, record: UserFieldRecord): string {
  const idOf = (name: string) => userFields.find((field) => field.name === name)?.id;
  // The import sends 0 as the id of somebody new.
  const known = everybody(tenant).find(({ person }) => person.id === record.ref_User_ID);
  const open = new Set(asked(tenant).map(({ id }) => id));
  /** Fields that the form doesn't have stay as they were. */
  const kept = known
    ? valuesOf(tenant, known).filter(({ userFieldCode }) => !open.has(String(userFieldCode)))
    : [];
  // Sent rows stand before kept ones, so the lookup below prefers what was sent if a field is in
  // both.
  const mapping = [...record.userFieldMapping, ...kept];
  const sent = (name: string) =>
    mapping.find(({ userFieldCode }) => userFieldCode === idOf(name))?.userFieldStartValue ?? '';
  const Email = sent('Email ID');
  // Without the test for an empty address, users who have none would count as each other's
  // duplicates.
  const owner = everybody(tenant).find(
    ({ person }) => Email && person.Email.toLowerCase() === Email.toLowerCase(),
  );
  if (owner && owner !== known) return 'EMAILEXISTS';

  const full_name = sent('Full Name');
  // The form has one field for the whole name. If it is unchanged, the separate first and last
  // names stay. If "Edda Maas" becomes "Edda Rook", FirstName takes all of "Edda Rook" and
  // LastName is emptied, so that no part of the old one remains.
  const named =
    known?.person.full_name === full_name ? {} : { full_name, FirstName: full_name, LastName: '' };
  const person = {
    ...named,
    Email,
    MobileNumber: sent('Mobile Number'),
    UserType: record.userAccessLevel,
    UserMasters: mastersWith(tenant, record.userMasterDataIDs, known?.person.UserMasters),
  };
  const authorityIDs = idsIn(record.authorityIDs).map(Number);
  // An empty password means no change for a known user, and an empty password for a new one.
  const password = sent('Password') || known?.password || '';
  // Works on the object in the tenant's lists. Spreading the old person first keeps the id and all
  // fields that the new one doesn't name.
  if (known)
    Object.assign(known, { password, authorityIDs, person: { ...known.person, ...person } });
  const account =
    known ??
    putAccount(
      tenant,
      { FirstName: full_name, ...person },
      { password, authorityIDs, isNew: false },
    );
  // Needs the account, so it follows putAccount. It gets the kept rows along with the sent ones,
  // as values of fields outside the form would otherwise be missing from what is handed over.
  keepOthers(tenant, account, mapping);
  return known ? 'USERMODIFIED' : 'USERADDED';
}

/**
 * A call without an account yields an empty type and so is no administrator.
 */
const isAdministrator = ({ account }: Call) =>
  ['Admin', 'Administrator'].includes(account?.person.UserType ?? '');

/** Saves a user for administrators. Visitors register at the same path. */
export const saveUser = onPages('edit', pages, (call) => {
  // Stands before the save, so a refused call changes nothing.
  if (!isAdministrator(call)) throw new Refusal();
  return saveRecord(call.tenant, call.body as UserFieldRecord);
});

const editorFields = onPages('view', formPages, (call) => {
  if (!isAdministrator(call)) throw new Refusal();
  return configuration(call);
});

/** The editor for users with the fields that the tenant has configured. */
export const userEditor: Subject = {
  pages,
  visitors: {
    // Visitors and administrators ask for their fields at the same path. openFields is tried
    // first; only if it has no answer does the editor's own configuration follow, which refuses
    // everyone but administrators.
    [`GET ${addModifyUserFields.getUserFieldsConfig}`]: (call) =>
      openFields(call) ?? editorFields(call),
  },
  administrators: {
    [`POST ${addmodifyuser.usersSearchList}`]: onPages('view', pages, search),
    [`GET ${addmodifyuser.getUserDetails}`]: onPages('view', pages, details),
  },
};
