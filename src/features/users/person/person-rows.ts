import type { CellValue, GridColumn } from '#ui/admin-grid/grid-rows';
import { yearFirst } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';
import {
  dayEndText,
  recordDay,
  type UserFieldMappingRow,
  type UsersByField,
} from '#protocol/users/user-record';
import { type FieldValue, kindOf } from '#ui/configured-form/field-kinds';
import type { PersonFieldRow } from './person-subject';

/** Somebody in the list, with a cell for each field and master. */
export interface PersonRow {
  readonly personID: string;
  readonly [name: string]: string;
}

const isAccessLevel = ({ UserMasterAndFieldName }: PersonFieldRow) =>
  UserMasterAndFieldName === 'User Access Level';
const isPassword = (name: string) => /password/i.test(name);

/** Ids that are joined by ",". */
export function idsOf(text: string | null | undefined): ReadonlySet<string> {
  return new Set((text ?? '').split(',').filter(Boolean));
}

/** The rows that the form asks for, in their order; the access level is chosen on its own. */
export function askedRows(rows: readonly PersonFieldRow[] | null) {
  const asked = (rows ?? [])
    .filter((row) => !isAccessLevel(row))
    .sort((one, other) => numberOf(one.Sequence) - numberOf(other.Sequence));
  const isMaster = (row: PersonFieldRow) => /^usermaster$/i.test(row.UserMasterOrField);
  return { fields: asked.filter((row) => !isMaster(row)), masters: asked.filter(isMaster) };
}

/** Ids come as numbers or texts. */
const idText = ({
  Ref_User_ID,
  Ref_Company_ID,
}: UsersByField['Users'][number] | UsersByField['Masters'][number]) => {
  const id = Ref_Company_ID ?? Ref_User_ID ?? '';
  return String(Number(id) || id);
};

export function personRows(found: Partial<UsersByField> | null): PersonRow[] {
  const people = new Map<string, Record<string, string>>();
  for (const entry of found?.Users ?? []) {
    const id = idText(entry);
    const person = people.get(id) ?? {};
    const { UserFieldStartValue: start, UserFieldEndValue: end } = entry;
    person[entry.UserFieldName] = `${start ?? '-'} ${end ?? ''}`.trim();
    people.set(id, person);
  }
  for (const entry of found?.Masters ?? []) {
    const person = people.get(idText(entry));
    if (person) person[entry.MasterName] = entry.UserMaster;
  }
  return [...people].map(([personID, cells]) => ({ ...cells, personID }));
}

/** The first columns show; the others are there for whoever wants them. Passwords never are. */
export function personColumns(names: readonly string[]): GridColumn<PersonRow>[] {
  return names
    .filter((name) => !isPassword(name))
    .map((name, i) => ({
      field: name,
      name,
      opens: i === 0,
      isHidden: i > 5,
      isSpare: i > 2,
      value: (row) => cellIn(row[name]),
    }));
}

/** Days in a cell, "Mar 09 2021 11:59 PM", as such or with the year first: so they sort. */
function cellIn(text = ''): CellValue {
  const days = text.replace(/[a-z]{3} \d\d \d{4} 11:59 PM/gi, recordDay);
  return days !== text && days.length === 10 ? yearFirst(days) : days;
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
