import { perTenant } from '#demo-server/memory';
import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { userFields } from '#demo-server/subjects/sign-in/user-fields';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { definitionsOf, idsIn, textOf } from '#demo-server/subjects/users/definitions';
import { findUsers } from '#demo-server/subjects/users/find-users';
import { type Account, type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { addmodifyuser, addModifyUserFields } from '#protocol/users/paths';
import type {
  UserFieldDetails,
  UserFieldMappingRow,
  UserFieldRecord,
  UsersByField,
} from '#protocol/users/user-record';

const pages = [page('users/addmodify', 'People', 'Add and change users')];

/** What users have in fields that no sign-in tells, by their ids. */
const othersOf = perTenant(() => new Map<number, readonly UserFieldMappingRow[]>());

const everybody = ({ accounts, staff }: Tenant) => [...accounts, ...staff];

/** Codes from mails are asked of visitors only. */
const isAsked = (id: string) =>
  !userFields.find((field) => field.id === id)?.changes?.ParentUserFieldCode;

const asked = (tenant: Tenant) =>
  definitionsOf(tenant).definitions.filter(({ id, isActive }) => isActive && isAsked(id));

const configuration = ({ tenant }: Call) =>
  asked(tenant).map(({ id, name, isMaster, control, record }) => ({
    UserMasterAndFieldName: name,
    UserMasterOrField: isMaster ? 'UserMaster' : 'UserField',
    Ref_UserMaster_Or_Field_ID: id,
    ControlName: control,
    Sequence: record['sequence'] || definitionsOf(tenant).definitions.length, // new ones last
    IsCompulsory: Boolean(record['isCompulsory']),
    MinLength: Number(record['minLength'] ?? 0),
    MaxLength: Number(record['maxLength'] ?? 0),
    Allow_Special_Characters: Boolean(record['specialCharacters']),
    SpecialCharacters: textOf(record['specialCharacters']),
    IsEncrypted: /password/i.test(name),
  }));

function valuesOf(tenant: Tenant, { person }: Account): UserFieldMappingRow[] {
  const known = userFields.flatMap(({ id, read }) =>
    read
      ? {
          userFieldCode: id,
          userFieldStartValue: read(person),
          userFieldEndValue: '',
          isEncrypted: false,
        }
      : [],
  );
  return [...known, ...(othersOf(tenant).get(person.id) ?? [])];
}

function search({ tenant, body }: Call): UsersByField {
  const found = findUsers(tenant, body as ReportSearchObject);
  const names = new Map(asked(tenant).map(({ id, name }) => [id, name]));
  return {
    Users: found.flatMap((account) =>
      valuesOf(tenant, account).map((row) => ({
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

function save({ tenant, body }: Call): string {
  const record = body as UserFieldRecord;
  const { definitions, values } = definitionsOf(tenant);
  const idOf = (name: string) => userFields.find((field) => field.name === name)?.id;
  const known = everybody(tenant).find(({ person }) => person.id === record.ref_User_ID);
  const open = new Set(asked(tenant).map(({ id }) => id));
  /** Fields that the form doesn't ask for stay as they were. */
  const kept = known
    ? valuesOf(tenant, known).filter(({ userFieldCode }) => !open.has(String(userFieldCode)))
    : [];
  const mapping = [...record.userFieldMapping, ...kept];
  const sent = (name: string) =>
    mapping.find(({ userFieldCode }) => userFieldCode === idOf(name))?.userFieldStartValue ?? '';
  const Email = sent('Email ID');
  const owner = everybody(tenant).find(({ person }) => Email && person.Email === Email);
  if (owner && owner !== known) return 'EMAILEXISTS';

  const full_name = sent('Full Name');
  const named =
    known?.person.full_name === full_name ? {} : { full_name, FirstName: full_name, LastName: '' };
  const ticked = new Set(idsIn(record.userMasterDataIDs));
  const chosen = values
    .filter(({ id }) => ticked.has(id))
    .map(({ id, master, name }) => ({
      Ref_UserMaster_ID: Number(master),
      UserMaster_Name: definitions.find((one) => one.id === master)?.name ?? '',
      Ref_UserMasterData_ID: Number(id),
      UserMasterData_Name: name,
      Sequence: Number(master),
    }));
  const given = new Set(chosen.map((row) => row.Ref_UserMaster_ID));
  /** A master without a value stays named, else nobody would be asked for one. */
  const others = (known?.person.UserMasters ?? [])
    .filter((row) => !given.has(row.Ref_UserMaster_ID))
    .map((row) =>
      ticked.has(String(row.Ref_UserMasterData_ID))
        ? row
        : { ...row, Ref_UserMasterData_ID: 0, UserMasterData_Name: '-' },
    );
  const person = {
    ...named,
    Email,
    MobileNumber: sent('Mobile Number'),
    UserType: record.userAccessLevel,
    UserMasters: [...chosen, ...others],
  };
  const authorityIDs = idsIn(record.authorityIDs).map(Number);
  const password = sent('Password') || known?.password || '';
  if (known)
    Object.assign(known, { password, authorityIDs, person: { ...known.person, ...person } });
  const account =
    known ??
    putAccount(
      tenant,
      { FirstName: full_name, ...person },
      { password, authorityIDs, isNew: false },
    );
  const told = new Set([...userFields.map(({ id }) => id)]);
  othersOf(tenant).set(
    account.person.id,
    mapping.filter(({ userFieldCode }) => !told.has(String(userFieldCode))),
  );
  return known ? 'USERMODIFIED' : 'USERADDED';
}

/** Visitors register at the same address; whoever has signed in needs the rights of this page. */
export const saveUser = onPages('edit', pages, (call) => {
  if (!['Admin', 'Administrator'].includes(call.account?.person.UserType ?? ''))
    throw new Refusal();
  return save(call);
});

/** Users, one by one, by the fields that the tenant has configured. */
export const userEditor: Subject = {
  pages,
  administrators: {
    [`GET ${addModifyUserFields.getUserFieldsConfig}`]: onPages('view', pages, configuration),
    [`POST ${addmodifyuser.usersSearchList}`]: onPages('view', pages, search),
    [`GET ${addmodifyuser.getUserDetails}`]: onPages('view', pages, details),
  },
};
