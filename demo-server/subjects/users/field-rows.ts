import { userFields } from '#demo-server/subjects/sign-in/user-fields';
import {
  type Definition,
  type Definitions,
  definitionsOf,
  textOf,
} from '#demo-server/subjects/users/definitions';
import type { Tenant } from '#demo-server/world';
import type { UserFieldConfigRow } from '#protocol/sign-in/registration-fields';

/**
 * Settings that the first fields of a tenant have. A code from a mail, for one, is asked for later.
 */
const startOf = (id: string, name: string) =>
  userFields.find((one) => one.id === id || one.name === name)?.changes;

/** The definitions that forms ask for, without codes from mails. */
export const askedDefinitions = ({ definitions }: Definitions): Definition[] =>
  definitions.filter(
    ({ id, name, isActive }) => isActive && !startOf(id, name)?.ParentUserFieldCode,
  );

/** A definition as forms get it. New ones stand last. */
export function fieldRow(
  { id, name, isMaster, control, record }: Definition,
  last: number,
): UserFieldConfigRow & { readonly IsEncrypted: boolean } {
  const pattern = textOf(record['specialCharacters']);
  return {
    UserMasterAndFieldName: name,
    Description: textOf(record['description']) || name,
    Label: name,
    ControlName: control,
    SpecialCharacters: pattern,
    IsCompulsory: Boolean(record['isCompulsory']),
    ControlIconClass: textOf(record['iconClassName']),
    UserMasterOrField: isMaster ? 'UserMaster' : 'UserField',
    VisibleAfterBtnClick: false,
    Sequence: Number(record['sequence']) || last,
    MinLength: Number(record['minLength'] ?? 0),
    MaxLength: Number(record['maxLength'] ?? 0),
    // With this alone, forms accept only digits.
    Allow_Numeric: Boolean(record['allow_Numeric']) && !record['allow_Characters'],
    Allow_Special_Characters: Boolean(record['allow_Special_Characters'] ?? pattern),
    TextboxRows: 0,
    ParentUserFieldCode: null,
    Ref_UserMaster_Or_Field_ID: id,
    IsDuplicateAllowed: Boolean(record['isDuplicateAllowed']),
    ValidationMessage: textOf(record['validationMessage']),
    IsEncrypted: Boolean(record['isEncrypted']),
  };
}

/** The fields of the registration: the first ones in their order, then the tenant's own. */
export function registrationRows(tenant: Tenant): UserFieldConfigRow[] {
  const place = ({ id, name }: Definition) => {
    const at = userFields.findIndex((one) => one.id === id || one.name === name);
    return at < 0 ? userFields.length : at;
  };
  const { definitions } = definitionsOf(tenant);
  return definitions
    .filter(({ isActive, record }) => isActive && Boolean(record['viewOnRegisterPage']))
    .sort((one, other) => place(one) - place(other))
    .map((one) => {
      const { Label, VisibleAfterBtnClick, ParentUserFieldCode } = startOf(one.id, one.name) ?? {};
      return {
        ...fieldRow(one, definitions.length),
        ...(Label && { Label }),
        ...(VisibleAfterBtnClick && { VisibleAfterBtnClick }),
        ...(ParentUserFieldCode && { ParentUserFieldCode }),
      };
    });
}
