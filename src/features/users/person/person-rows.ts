import { numberOf } from '#protocol/number-of';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';
import {
  dayEndText,
  type UserFieldMappingRow,
  type UsersByField,
} from '#protocol/users/user-record';
import { type FieldValue, kindOf } from '#ui/configured-form/field-kinds';
import type { UserFieldRow } from './add-modify-user.service';

/** Somebody in the list, with a cell for each field and master. */
export interface PersonRow {
  readonly Ref_User_ID: number;
  readonly [name: string]: string | number;
}

const isAccessLevel = ({ UserMasterAndFieldName }: UserFieldRow) =>
  UserMasterAndFieldName === 'User Access Level';
export const isPassword = (name: string) => /password/i.test(name);

/** The rows that the form asks for, in their order; the access level is chosen on its own. */
export function askedRows(rows: readonly UserFieldRow[] | null) {
  const asked = (rows ?? [])
    .filter((row) => !isAccessLevel(row))
    .sort((one, other) => numberOf(one.Sequence) - numberOf(other.Sequence));
  const isMaster = (row: UserFieldRow) => row.UserMasterOrField.toUpperCase() === 'USERMASTER';
  return { fields: asked.filter((row) => !isMaster(row)), masters: asked.filter(isMaster) };
}

export function personRows(found: UsersByField | null): PersonRow[] {
  const people = new Map<number, Record<string, string | number>>();
  for (const { Ref_User_ID, ...entry } of found?.Users ?? []) {
    const id = Number(Ref_User_ID);
    const person = people.get(id) ?? {};
    const { UserFieldStartValue: start, UserFieldEndValue: end } = entry;
    person[entry.UserFieldName] = `${start ?? '-'} ${end ?? ''}`.trim();
    people.set(id, person);
  }
  for (const { Ref_User_ID, MasterName, UserMaster } of found?.Masters ?? []) {
    const person = people.get(Number(Ref_User_ID));
    if (person) person[MasterName] = UserMaster;
  }
  return [...people].map(([Ref_User_ID, cells]) => ({ ...cells, Ref_User_ID }));
}

/** What the form's fields hold, as it is saved; undefined while a range lacks one of its ends. */
export function fieldMapping(
  fields: readonly UserFieldDefinition[],
  entries: readonly FieldValue[],
  encrypted: ReadonlySet<string>,
): UserFieldMappingRow[] | undefined {
  const rows: UserFieldMappingRow[] = [];
  for (const [i, field] of fields.entries()) {
    const { start = '', end = '' } = entries[i] ?? {};
    const kind = kindOf(field);
    const isRange = kind === 'days' || kind === 'numbers';
    if (isRange && !start !== !end) return undefined;
    if (!start) continue;
    const written = (text: string) => (kind.startsWith('day') ? dayEndText(text) : text);
    rows.push({
      userFieldCode: field.id,
      userFieldStartValue: written(start),
      userFieldEndValue: isRange ? written(end) : '',
      isEncrypted: encrypted.has(field.id),
    });
  }
  return rows;
}

/** Ticked values: those of check boxes, of radio buttons, of lists, then what no list offers. */
export function masterDataIDs(
  masters: readonly MasterFilterGroup[],
  ticked: ReadonlySet<string>,
): string {
  const place = ({ TypeOfView }: MasterFilterGroup) =>
    ['CHECKBOX', 'RADIOBOX'].indexOf(TypeOfView?.toUpperCase() ?? '') + 1 || 3;
  const offered = masters
    .toSorted((one, other) => place(one) - place(other))
    .flatMap(({ FilterCol }) => FilterCol.map(({ MasterDataID }) => String(MasterDataID)));
  return [...new Set([...offered.filter((id) => ticked.has(id)), ...ticked])].join();
}
