import type { Signal } from '@angular/core';
import { isOn } from '#protocol/is-on';
import type { FilledField } from '#protocol/coaching/sign-in';
import { numberOf } from '#protocol/number-of';
import {
  fits,
  type MasterData,
  namedRows,
  RegistrationFormUtil,
  type UserFieldDefinition,
} from '#protocol/sign-in/registration-fields';
import { configuredFields } from '#ui/configured-form/configured-fields';

/** The country code that is chosen at first. */
export const countryCode = '91';

/** A field of the coaching edition's forms. */
export interface FormFieldDescriptor extends UserFieldDefinition {
  readonly fieldDescription: string;
  readonly data: readonly MasterData[];
  readonly cutomizeDesign: boolean;
  readonly disableField: boolean;
  readonly isSpecialCharacters: boolean;
  /** Whether the form needs it to be complete. */
  readonly enableRequired: boolean;
  /** Which of the two ways to sign in the field belongs to. */
  readonly isDuplicateAllowed: boolean;
  /** The tenant's name for a second control within this one. */
  readonly extrafieldName: string | undefined;
  readonly countryCodeIsRequired: boolean;
  readonly masterValue: string | undefined;
  readonly isLoginBy: boolean;
}

/** A name by which fields are compared: without white space, in small letters; "" for none. */
export function normalizeFieldName(text: string | null | undefined): string {
  return (text ?? '').replace(/\s/g, '').toLowerCase();
}

/** The text; "" if it is missing. */
export function valueOrEmpty(value: string | null | undefined): string {
  return value || '';
}

/** The members as a query, in their order and without escaping. */
export function toQueryString(values: Readonly<Record<string, string | number>>): string {
  return Object.entries(values)
    .map(([name, value]) => `${name}=${value}`)
    .join('&');
}

const secrets = ['mpin', 'password', 'confirmpassword'];

function typeOf({ UserMasterAndFieldName, ControlName }: FilledField): string {
  if (secrets.includes(normalizeFieldName(UserMasterAndFieldName))) return 'password';
  return normalizeFieldName(ControlName) === 'textbox' ? 'text' : ControlName || '';
}

/** Turns the server's rows into fields of a form; null for an empty list. */
export function toFormFields(rows: readonly FilledField[]): FormFieldDescriptor[] | null {
  if (!rows.length) return null;
  const usual = RegistrationFormUtil.mapUserFieldConfig(rows) ?? [];
  return namedRows(rows).flatMap((row, i) => {
    const field = usual[i];
    if (!field) return [];
    const isSpecialCharacters = isOn(row.Allow_Special_Characters);
    return {
      ...field,
      type: typeOf(row),
      extrafieldName: row.extraControlName,
      iconClass: valueOrEmpty(row.IconClassName),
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
      countryCodeIsRequired: isOn(row.countryCodeIsRequired),
      masterValue: row.masterValue,
      isDuplicateAllowed: isOn(row.IsDuplicateAllowed),
      placeholder: valueOrEmpty(row.Placeholder),
      isLoginBy: isOn(row.IsLoginBy),
      validationMessage: valueOrEmpty(row.ValidationMessage),
    };
  });
}

/** The fields in the order of the sign-in: the mobile number, the password, then all others. */
export function inSignInOrder(fields: readonly FormFieldDescriptor[]): FormFieldDescriptor[] {
  const rank = ({ fieldDescription: text }: FormFieldDescriptor) =>
    text === '0123456789' ? 1 : text === 'Password' ? 2 : 3;
  return fields
    .map((field) => ({ ...field, sequence: rank(field) }))
    .sort((one, other) => one.sequence - other.sequence);
}

const isCountryCode = ({ fieldName }: FormFieldDescriptor) =>
  normalizeFieldName(fieldName) === 'countrycode';

/** The form with a control and its rules for each field. A country is chosen already. */
export function createFormGroup(
  fields: Signal<readonly FormFieldDescriptor[]>,
  isLocked: (field: { readonly id: string }) => boolean,
  submit: () => Promise<void>,
) {
  return configuredFields(fields, {
    isAsked: () => true,
    isRequired: () => false, // the button waits for mandatory fields instead
    isLocked,
    stored: () =>
      fields()
        .filter(isCountryCode)
        .map(({ id }) => ({ id, start: countryCode, end: '' })),
    submit,
  });
}

const isList = ({ type }: FormFieldDescriptor) => normalizeFieldName(type) === 'listview';

/**
 * Whether all mandatory fields have a valid value. Disabled fields and those without choices don't
 * count.
 */
export function isComplete(
  fields: readonly FormFieldDescriptor[],
  values: Readonly<Record<string, string>>,
): boolean {
  const rules = RegistrationFormUtil.createUserFieldForm(fields) ?? {};
  return fields
    .filter((one) => one.isRequired && one.enableRequired && !one.disableField)
    .filter((one) => !isList(one) || one.data.length > 0)
    .every(({ controlName, countryCodeIsRequired, extraControlName }) => {
      const value = values[controlName] ?? '';
      const hasCode = !countryCodeIsRequired || Boolean(values[extraControlName ?? '']);
      return value !== '' && hasCode && fits(value, rules[controlName]);
    });
}

/**
 * The fields of the way by which the user signs in, which is the one with values. If both have
 * some, the one that was filled in last counts.
 */
export function signInGroup(
  fields: readonly FormFieldDescriptor[],
  values: Readonly<Record<string, string>>,
  last: boolean,
): readonly FormFieldDescriptor[] {
  const ways = [last, !last].map((way) =>
    fields.filter(
      (one) => !one.disableField && !isCountryCode(one) && one.isDuplicateAllowed === way,
    ),
  );
  return ways.find((way) => way.some(({ controlName }) => values[controlName])) ?? [];
}
