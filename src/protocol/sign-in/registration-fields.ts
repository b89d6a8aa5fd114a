import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** A field that the tenant's forms ask for, as its administrator configured it. */
export interface UserFieldConfigRow {
  readonly UserMasterAndFieldName: string;
  readonly Description: string;
  /** What forms call it; some lists of fields lack it. */
  readonly Label?: string;
  /** The kind of control, such as "LISTVIEW" or "Button". */
  readonly ControlName: string;
  readonly SpecialCharacters: string | null;
  readonly IsCompulsory: boolean;
  readonly ControlIconClass: string;
  readonly UserMasterOrField: string;
  readonly VisibleAfterBtnClick: boolean;
  readonly Sequence: number;
  readonly MinLength: number;
  readonly MaxLength: number;
  readonly Allow_Numeric: boolean;
  readonly Allow_Special_Characters: boolean;
  readonly TextboxRows: number;
  readonly ParentUserFieldCode: string | null;
  readonly Ref_UserMaster_Or_Field_ID: string;
  readonly IsDuplicateAllowed: boolean;
  readonly ValidationMessage?: string | null;
  /** A second control that belongs to the field, such as "CountryCode" before a number. */
  readonly extraControlName?: string;
  /** The field starts closed, and without anything to choose. */
  readonly disable?: boolean;
}

/** Whether somebody is known by a value of his fields. */
export interface UserFieldCheck {
  readonly DomainID: string | number;
  /** The ids of all fields that may hold it, each followed by ",". */
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
  /** Whether people sign in by it. */
  readonly IsLoginField?: true;
}

export interface FoundUser {
  readonly Ref_User_ID: number;
  readonly userFieldCode: string;
  readonly userFieldStartValue: string;
  readonly isRegistrationDone: boolean;
}

/** Sets a password by the configured field that holds it. */
export interface ManagePasswordRequest {
  readonly domainID: string | number;
  readonly ref_User_ID: number;
  /** "" from somebody who has proved himself by a code. */
  readonly userCurrentPasswordValue: string;
  readonly userFieldValue: string;
  readonly userConfirmValue: string;
  readonly userCodeFieldValue: string;
  readonly UserEmail: string;
  readonly userFieldCode: string;
  readonly IsEventTrigger: boolean;
}

/** Forms know fields by their names, so they do without any that has none. */
export function namedRows<Row extends UserFieldConfigRow>(rows: readonly Row[]): readonly Row[] {
  return rows.filter((row) => row.UserMasterAndFieldName);
}

/** The key of a field in forms: its name without blanks. */
export function controlName({ UserMasterAndFieldName }: UserFieldConfigRow): string {
  return UserMasterAndFieldName.replace(/\s/g, '');
}

/** A value of a master, such as a city. */
export interface MasterData {
  readonly Id: number;
  readonly Name: string;
}

/** A field as forms use it. */
export interface UserFieldDefinition {
  readonly fieldName: string;
  readonly controlName: string;
  readonly fieldDescription: string;
  readonly label: string;
  readonly type: string;
  readonly userMasterOrField: string;
  readonly id: string;
  readonly extraControlName: string | null;
  readonly iconClass: string;
  readonly sequence: number;
  readonly disable: boolean;
  readonly isRequired: boolean;
  /** A field that depends on another one counts only when the form has opened it. */
  readonly enableRequired: boolean;
  /** What it depends on can be sent once more. */
  readonly enableResendBtn: boolean;
  /** It only shows once the form's button was pressed. */
  readonly visible: boolean;
  readonly minLength: number;
  readonly maxLength: number;
  /** What a value has to match; undefined for anything. */
  readonly regex: string | undefined;
  readonly isNumeric: boolean;
  /** The lines of a long text; 0 or 1 for a short one. */
  readonly cutomizeData: number;
  /** The field that this one depends on, as a code depends on its address. */
  readonly parentID: string;
  /** Whether those who register hear that somebody has this value already; they may go on. */
  readonly isDuplicateAllowed: boolean;
  /** What the field shows while it is empty. */
  readonly placeholder?: string;
  /** What people read beside a wrong value, where the tenant has words of its own. */
  readonly validationMessage?: string;
}

/** What a value has to be. An empty one is judged by `isRequired` alone. */
export interface FieldRule {
  readonly minLength: number;
  readonly maxLength: number;
  readonly regex: RegExp | undefined;
}

/** From the server's configuration to the fields of a form; null for an empty one. */
export const RegistrationFormUtil = {
  mapUserFieldConfig(rows: readonly UserFieldConfigRow[]): UserFieldDefinition[] | null {
    const named = namedRows(rows);
    if (!named.length) return null;
    return named.map((row) => ({
      fieldName: row.UserMasterAndFieldName,
      controlName: controlName(row),
      fieldDescription: row.Description,
      label: row.Label || row.UserMasterAndFieldName,
      type: row.ControlName || '',
      userMasterOrField: row.UserMasterOrField,
      id: row.Ref_UserMaster_Or_Field_ID,
      extraControlName: row.extraControlName?.replace(/\s/g, '') ?? null,
      iconClass: row.ControlIconClass,
      sequence: numberOf(row.Sequence),
      disable: isOn(row.disable),
      isRequired: isOn(row.IsCompulsory),
      enableRequired: !row.ParentUserFieldCode,
      enableResendBtn: Boolean(row.ParentUserFieldCode),
      visible: isOn(row.VisibleAfterBtnClick),
      minLength: numberOf(row.MinLength),
      maxLength: numberOf(row.MaxLength),
      regex: (isOn(row.Allow_Special_Characters) && row.SpecialCharacters) || undefined,
      isNumeric: isOn(row.Allow_Numeric),
      cutomizeData: numberOf(row.TextboxRows),
      parentID: row.ParentUserFieldCode ?? '',
      isDuplicateAllowed: isOn(row.IsDuplicateAllowed),
      validationMessage: row.ValidationMessage ?? '',
    }));
  },

  /** The rules by control name. An expression that doesn't compile is no rule. */
  createUserFieldForm(
    fields: readonly UserFieldDefinition[],
  ): Readonly<Record<string, FieldRule>> | null {
    if (!fields.length) return null;
    return Object.fromEntries(
      fields.map(({ controlName, minLength, maxLength, regex }) => [
        controlName,
        { minLength, maxLength, regex: regex === undefined ? undefined : compiled(regex) },
      ]),
    );
  },
};

export function fits(value: string, rule: FieldRule | undefined): boolean {
  if (!rule || value === '') return true;
  const isLongEnough = !rule.minLength || value.length >= rule.minLength;
  const isShortEnough = !rule.maxLength || value.length <= rule.maxLength;
  return isLongEnough && isShortEnough && (rule.regex?.test(value) ?? true);
}

function compiled(regex: string): RegExp | undefined {
  try {
    return new RegExp(regex);
  } catch (error) {
    console.error(error);
    return undefined;
  }
}
