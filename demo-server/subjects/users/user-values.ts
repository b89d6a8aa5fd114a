import { perTenant } from '#demo-server/memory';
import { userFields } from '#demo-server/subjects/sign-in/user-fields';
import { definitionsOf, idsIn } from '#demo-server/subjects/users/definitions';
import type { Account, Person, Tenant } from '#demo-server/world';
import type { UserFieldMappingRow } from '#protocol/users/user-record';

/** What users have in fields that no sign-in tells, by their ids. */
const othersOf = perTenant(() => new Map<number, readonly UserFieldMappingRow[]>());

/** Some clients write the ids of fields in small letters. */
const idText = ({ userFieldCode }: UserFieldMappingRow) => String(userFieldCode).toUpperCase();

/** What a user has in his fields. Passwords and codes are told to nobody. */
export function valuesOf(tenant: Tenant, { person }: Account): UserFieldMappingRow[] {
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

/** Keeps what a user's own record has no place for. */
export function keepOthers(
  tenant: Tenant,
  { person }: Account,
  mapping: readonly UserFieldMappingRow[],
): void {
  const told = new Set(userFields.map(({ id }) => id));
  const others = mapping.map((row) => ({ ...row, userFieldCode: idText(row) }));
  othersOf(tenant).set(
    person.id,
    others.filter(({ userFieldCode }) => !told.has(userFieldCode)),
  );
}

/** The values of masters with these ids, joined by ",". A master without one stays named, else nobody would be asked for it. */
export function mastersWith(
  tenant: Tenant,
  ids: string,
  before: Person['UserMasters'] = [],
): Person['UserMasters'] {
  const { definitions, values } = definitionsOf(tenant);
  const ticked = new Set(idsIn(ids));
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
  const others = before
    .filter((row) => !given.has(row.Ref_UserMaster_ID))
    .map((row) =>
      ticked.has(String(row.Ref_UserMasterData_ID))
        ? row
        : { ...row, Ref_UserMasterData_ID: 0, UserMasterData_Name: '-' },
    );
  return [...chosen, ...others];
}
