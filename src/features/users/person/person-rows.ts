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
import { ticksIn } from '#ui/master-picker/narrow-masters';
import type { PersonFieldRow } from './person-subject';

/** A user or company as a row of the list, with a cell for each field and master. */
export interface PersonRow {
  readonly personID: string;
  readonly [name: string]: string;
}

const isAccessLevel = ({ UserMasterAndFieldName }: PersonFieldRow) =>
  UserMasterAndFieldName === 'User Access Level';
const isPassword = (name: string) => /password/i.test(name);

/** The ids in a text, where they are joined by ",". */
export function idsOf(text: string | null | undefined): ReadonlySet<string> {
  return new Set((text ?? '').split(',').filter(Boolean));
}

/** The fields of the form, in their order. The access level has a control of its own. */
export function askedRows(rows: readonly PersonFieldRow[] | null) {
  const asked = (rows ?? [])
    .filter((row) => !isAccessLevel(row))
    .sort((one, other) => numberOf(one.Sequence) - numberOf(other.Sequence));
  const isMaster = (row: PersonFieldRow) => /^usermaster$/i.test(row.UserMasterOrField);
  return { fields: asked.filter((row) => !isMaster(row)), masters: asked.filter(isMaster) };
}

/** The id as text, since it may arrive as number. */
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

/** The columns of the list. The first ones show, the others can be chosen. Passwords have none. */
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

/**
 * A cell's value. Days, such as "Mar 09 2021 11:59 PM", become dates, so that they can be sorted.
 */
function cellIn(text = ''): CellValue {
  const days = text.replace(/[a-z]{3} \d\d \d{4} 11:59 PM/gi, recordDay);
  return days !== text && days.length === 10 ? yearFirst(days) : days;
}

/** The values of the form's fields as they are saved; undefined if a range has only one end. */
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

/**
 * The ids of ticked values: first those of check boxes, of radio buttons and of lists, then those
 * that are no longer on offer. Of two radio buttons, as a colleague may have chosen another one
 * meanwhile, the `own` one counts.
 */
export function masterDataIDs(
  masters: readonly MasterFilterGroup[],
  all: ReadonlySet<string>,
  own: ReadonlySet<string>,
): string {
  const place = ({ TypeOfView }: MasterFilterGroup) =>
    ['CHECKBOX', 'RADIOBOX'].indexOf(TypeOfView?.toUpperCase() ?? '') + 1 || 3;
  const replaced = masters.flatMap((master) => {
    const ids = place(master) === 2 ? ticksIn(master, all) : [];
    return ids.some((id) => own.has(id)) ? ids.filter((id) => !own.has(id)) : [];
  });
  const ticked = new Set([...all].filter((id) => !replaced.includes(id)));
  const offered = masters
    .toSorted((one, other) => place(one) - place(other))
    .flatMap(({ FilterCol }) => FilterCol.map(({ MasterDataID }) => String(MasterDataID)));
  return [...new Set([...offered.filter((id) => ticked.has(id)), ...ticked])].join();
}
