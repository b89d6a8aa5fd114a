import { perTenant } from '#demo-server/memory';
import { userFields } from '#demo-server/subjects/sign-in/user-fields';
import { definitionsOf, idsIn } from '#demo-server/subjects/users/definitions';
import type { Account, Person, Tenant } from '#demo-server/world';
import type { UserFieldMappingRow } from '#protocol/users/user-record';

/** Values in fields that a user's own record doesn't have, by user id. */
const othersOf = perTenant(() => new Map<number, readonly UserFieldMappingRow[]>());

/** The id of a field. Some clients write it in small letters. */
const idText = ({ userFieldCode }: UserFieldMappingRow) => String(userFieldCode).toUpperCase();

/** A user's values in all fields, without passwords and codes. */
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

/** Stores the values that a user's own record has no place for. */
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

/**
 * The user masters with these values, whose ids are joined by ",". Those without a value are
 * included, so that the user is asked for it.
 */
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
