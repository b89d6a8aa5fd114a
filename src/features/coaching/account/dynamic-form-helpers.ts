import { isOn } from '#protocol/is-on';
import type { FilledField } from '#protocol/coaching/sign-in';
import { numberOf } from '#protocol/number-of';
import {
  fits,
  type MasterData,
  RegistrationFormUtil,
  type UserFieldDefinition,
} from '#protocol/sign-in/registration-fields';

/** A field as the coaching forms have it. */
export interface FormFieldDescriptor extends UserFieldDefinition {
  readonly fieldDescription: string;
  readonly data: readonly MasterData[];
  readonly cutomizeDesign: boolean;
  readonly disableField: boolean;
  readonly isSpecialCharacters: boolean;
  /** Whether it counts for a form to be complete. */
  readonly enableRequired: boolean;
  /** Tells the two ways to sign in apart. */
  readonly isDuplicateAllowed: boolean;
}

/** Compares names: "" for none, else without white space and in lower case. */
export function normalizeFieldName(text: string | null | undefined): string {
  return (text ?? '').replace(/\s/g, '').toLowerCase();
}

const secrets = ['mpin', 'password', 'confirmpassword'];

function typeOf({ UserMasterAndFieldName, ControlName }: FilledField): string {
  if (secrets.includes(normalizeFieldName(UserMasterAndFieldName))) return 'password';
  return normalizeFieldName(ControlName) === 'textbox' ? 'text' : ControlName || '';
}

/** From the server's rows to the fields of a form; null for an empty list. */
export function toFormFields(rows: readonly FilledField[]): FormFieldDescriptor[] | null {
  if (!rows.length) return null;
  const usual = RegistrationFormUtil.mapUserFieldConfig(rows) ?? [];
  return rows.flatMap((row, i) => {
    const field = usual[i];
    if (!field) return [];
    const isSpecialCharacters = isOn(row.Allow_Special_Characters);
    return {
      ...field,
      type: typeOf(row),
      isRequired: isOn(row.IsCompulsory),
      visible: isOn(row.VisibleAfterBtnClick),
      isNumeric: isOn(row.Allow_Numeric),
      minLength: numberOf(row.MinLength),
      regex: (isSpecialCharacters && row.SpecialCharacters) || undefined,
      fieldDescription: row.Description,
      data: row.disable ? [] : row.data,
      cutomizeDesign: row.cutomizeDesign,
      disableField: row.disableField,
      isSpecialCharacters,
      enableRequired: !row.ParentUserFieldCode,
      isDuplicateAllowed: isOn(row.IsDuplicateAllowed),
    };
  });
}

/** The mobile number first, then the password, then all others in the server's order. */
export function inSignInOrder(fields: readonly FormFieldDescriptor[]): FormFieldDescriptor[] {
  const rank = ({ fieldDescription: text }: FormFieldDescriptor) =>
    text === '0123456789' ? 1 : text === 'Password' ? 2 : 3;
  return fields.toSorted((one, other) => rank(one) - rank(other));
}

const isList = ({ type }: FormFieldDescriptor) => normalizeFieldName(type) === 'listview';

/**
 * Whether every field that must be filled holds a fitting value. Fields that are switched off, or
 * have nothing to choose, don't count.
 */
export function isComplete(
  fields: readonly FormFieldDescriptor[],
  values: Readonly<Record<string, string>>,
): boolean {
  const rules = RegistrationFormUtil.createUserFieldForm(fields) ?? {};
  return fields
    .filter((one) => one.isRequired && one.enableRequired && !one.disableField)
    .filter((one) => !isList(one) || one.data.length > 0)
    .every(({ controlName }) => {
      const value = values[controlName] ?? '';
      return value !== '' && fits(value, rules[controlName]);
    });
}

/**
 * The fields by which somebody signs in: those of the way that holds values. If both do, the one
 * that was filled last counts.
 */
export function signInGroup(
  fields: readonly FormFieldDescriptor[],
  values: Readonly<Record<string, string>>,
  last: boolean,
): readonly FormFieldDescriptor[] {
  const ways = [last, !last].map((way) =>
    fields.filter((one) => !one.disableField && one.isDuplicateAllowed === way),
  );
  return ways.find((way) => way.some(({ controlName }) => values[controlName])) ?? [];
}
