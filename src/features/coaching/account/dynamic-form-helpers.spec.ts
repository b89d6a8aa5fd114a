/*
 * Checks how the server's rows become form fields, when a form counts as complete, and which way
 * of signing in the typed values select. The tables build their rows with one factory and pass
 * them through toFormFields, so each case also covers the conversion of flags, names and types.
 */
import type { FilledField } from '#protocol/coaching/sign-in';
import {
  inSignInOrder,
  isComplete,
  normalizeFieldName,
  signInGroup,
  toFormFields,
} from './dynamic-form-helpers';

/**
 * A mandatory text field unless the changes, which are spread last, say otherwise.
 */
const row = (name: string, changes: Partial<FilledField> = {}): FilledField => ({
  UserMasterAndFieldName: name,
  Description: name,
  ControlName: 'TextBox',
  SpecialCharacters: '',
  IsCompulsory: true,
  ControlIconClass: '',
  UserMasterOrField: 'UserField',
  VisibleAfterBtnClick: false,
  Sequence: 1,
  MinLength: 0,
  MaxLength: 0,
  Allow_Numeric: false,
  Allow_Special_Characters: false,
  TextboxRows: 0,
  ParentUserFieldCode: null,
  Ref_UserMaster_Or_Field_ID: name,
  IsDuplicateAllowed: false,
  data: [],
  cutomizeDesign: false,
  disableField: false,
  ...changes,
});
const fieldsOf = (...rows: FilledField[]) => toFormFields(rows) ?? [];
const flag = (value: unknown) => value as boolean; // servers may send flags as texts or numbers

/**
 * inSignInOrder knows the number by this description, and toFormFields keeps the pattern only
 * because the flag is on.
 */
const mobile = row('Mobile Number', {
  Description: '0123456789',
  Allow_Special_Characters: flag(1),
  SpecialCharacters: '^\\d{10}$',
});

const inCountry = { ...mobile, countryCodeIsRequired: true, extraControlName: 'Country Code' };

it.each([
  ['Mobile Number', 'TextBox', 'MobileNumber', 'text'],
  ['Confirm Password', 'TextBox', 'ConfirmPassword', 'password'],
  ['MPIN', 'TextBox', 'MPIN', 'password'],
  ['City', 'LISTVIEW', 'City', 'LISTVIEW'],
])('makes a control of %s (%s)', (name, ControlName, controlName, type) => {
  expect(fieldsOf(row(name, { ControlName }))[0]).toMatchObject({ controlName, type });
});

// The last three cases pass without values: their only field is filtered out, and a form with
// nothing left to check is complete.
it.each([
  ['an empty field', [row('Nickname')], {}, false],
  ['a filled one', [row('Nickname')], { Nickname: 'Ana' }, true],
  ['nine digits of ten', [mobile], { MobileNumber: '123456789' }, false],
  ['ten digits', [mobile], { MobileNumber: '1234567890' }, true],
  ['no country', [inCountry], { MobileNumber: '1234567890', CountryCode: '' }, false],
  ['a field below another', [row('Code', { ParentUserFieldCode: 'F1' })], {}, true],
  ['a list without choices', [row('City', { ControlName: 'LISTVIEW', disable: true })], {}, true],
  ['a field without a place', [row('CountryCode', { disableField: true })], {}, true],
])('judges whether a form with %s is complete', (_, rows, values, complete) => {
  expect(isComplete(fieldsOf(...rows), values)).toBe(complete);
});

// The way that was typed last is tried first, but one without values gives way to the other. A
// country code alone selects none.
it.each([
  [{ MobileNumber: '1' }, true, ['Mobile Number', 'Password']],
  [{ PIN: '1111' }, false, ['PIN']],
  [{ MobileNumber: '1', PIN: '1111' }, true, ['PIN']],
  [{ CountryCode: '91' }, false, []],
])('signs in with %j, last typed %s, by %j', (values, last, names) => {
  // The ranks are 3, 2, 3 and 1, so the mobile number comes before the password although it is
  // given last.
  const fields = inSignInOrder(
    fieldsOf(
      row('PIN', { IsDuplicateAllowed: flag('1') }),
      row('Password'),
      row('CountryCode', { disableField: true, IsDuplicateAllowed: true }),
      mobile,
    ),
  );
  expect(signInGroup(fields, values, last).map(({ fieldName }) => fieldName)).toEqual(names);
});

it('compares names without white space', () => {
  expect([' Mobile  Number ', null].map(normalizeFieldName)).toEqual(['mobilenumber', '']);
});
