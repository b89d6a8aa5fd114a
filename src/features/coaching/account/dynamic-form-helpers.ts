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

/** India's, as everywhere in this edition until somebody chooses another. */
export const countryCode = '91';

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
  /** The control within this one, as the tenant calls it. */
  readonly extrafieldName: string | undefined;
  readonly countryCodeIsRequired: boolean;
  readonly masterValue: string | undefined;
  readonly isLoginBy: boolean;
}

/** Compares names: "" for none, else without white space and in lower case. */
export function normalizeFieldName(text: string | null | undefined): string {
  return (text ?? '').replace(/\s/g, '').toLowerCase();
}

/** "" for what is missing or empty. */
export function valueOrEmpty(value: string | null | undefined): string {
  return value || '';
}

/** The members in their order, nothing escaped. */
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

/** From the server's rows to the fields of a form; null for an empty list. */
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

/** The mobile number first, then the password, then all others in the server's order. */
export function inSignInOrder(fields: readonly FormFieldDescriptor[]): FormFieldDescriptor[] {
  const rank = ({ fieldDescription: text }: FormFieldDescriptor) =>
    text === '0123456789' ? 1 : text === 'Password' ? 2 : 3;
  return fields
    .map((field) => ({ ...field, sequence: rank(field) }))
    .sort((one, other) => one.sequence - other.sequence);
}

const isCountryCode = ({ fieldName }: FormFieldDescriptor) =>
  normalizeFieldName(fieldName) === 'countrycode';

/** The form: a control for each field, with its rules, and with a country chosen. */
export function createFormGroup(
  fields: Signal<readonly FormFieldDescriptor[]>,
  isLocked: (field: { readonly id: string }) => boolean,
  submit: () => Promise<void>,
) {
  return configuredFields(fields, {
    isAsked: () => true,
    isRequired: () => false, // the button waits for what is needed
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
    .every(({ controlName, countryCodeIsRequired, extraControlName }) => {
      const value = values[controlName] ?? '';
      const hasCode = !countryCodeIsRequired || Boolean(values[extraControlName ?? '']);
      return value !== '' && hasCode && fits(value, rules[controlName]);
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
    fields.filter(
      (one) => !one.disableField && !isCountryCode(one) && one.isDuplicateAllowed === way,
    ),
  );
  return ways.find((way) => way.some(({ controlName }) => values[controlName])) ?? [];
}
