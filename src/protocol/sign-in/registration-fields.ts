import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** A field for forms, as the tenant's administrator has configured it. */
export interface UserFieldConfigRow {
  readonly UserMasterAndFieldName: string;
  readonly Description: string;
  /** The text beside the field. Some lists of fields lack it. */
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
  /** The name of a second control in the field, such as "CountryCode" before a mobile number. */
  readonly extraControlName?: string;
  /** Whether the field is disabled at first, and has no choices. */
  readonly disable?: boolean;
}

/** Asks whether a user exists who has this value in one of his fields. */
export interface UserFieldCheck {
  readonly DomainID: string | number;
  /** The ids of all fields that may hold the value, each followed by ",". */
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
  /** Whether users sign in by this field. */
  readonly IsLoginField?: true;
}

export interface FoundUser {
  readonly Ref_User_ID: number;
  readonly userFieldCode: string;
  readonly userFieldStartValue: string;
  readonly isRegistrationDone: boolean;
}

/** Changes the password that one of the configured fields holds. */
export interface ManagePasswordRequest {
  readonly domainID: string | number;
  readonly ref_User_ID: number;
  /** The present password; "" if a one-time code has taken its place. */
  readonly userCurrentPasswordValue: string;
  readonly userFieldValue: string;
  readonly userConfirmValue: string;
  readonly userCodeFieldValue: string;
  readonly UserEmail: string;
  readonly userFieldCode: string;
  readonly IsEventTrigger: boolean;
}

/** The rows that have a name, by which forms know their fields. */
export function namedRows<Row extends UserFieldConfigRow>(rows: readonly Row[]): readonly Row[] {
  return rows.filter((row) => row.UserMasterAndFieldName);
}

/** The name of a field in forms: its own one without blanks. */
export function controlName({ UserMasterAndFieldName }: UserFieldConfigRow): string {
  return UserMasterAndFieldName.replace(/\s/g, '');
}

/** A value of a user master, such as a city. */
export interface MasterData {
  readonly Id: number;
  readonly Name: string;
}

/** A configured field in the form that pages work with. */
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
  /** Whether the field depends on another one, and counts only once the form has opened it. */
  readonly enableRequired: boolean;
  /** Whether the value that this field depends on can be sent again, such as a code. */
  readonly enableResendBtn: boolean;
  /** Whether the field shows only after the form's button was pressed. */
  readonly visible: boolean;
  readonly minLength: number;
  readonly maxLength: number;
  /** The pattern for values; undefined if anything is allowed. */
  readonly regex: string | undefined;
  readonly isNumeric: boolean;
  /** How many lines a long text has; 0 or 1 for a short one. */
  readonly cutomizeData: number;
  /**
   * The field that this one depends on. A code, for one, depends on the e-mail address that it is
   * sent to.
   */
  readonly parentID: string;
  /** Whether a visitor may register although another user has the same value. He is told so. */
  readonly isDuplicateAllowed: boolean;
  /** What the field shows while it is empty. */
  readonly placeholder?: string;
  /** The tenant's own message for a wrong value. */
  readonly validationMessage?: string;
}

/** The rule for a value. `isRequired` alone says whether it may be empty. */
export interface FieldRule {
  readonly minLength: number;
  readonly maxLength: number;
  readonly regex: RegExp | undefined;
}

/** Turns the server's configuration into the fields of a form. */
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

  /** The fields' rules by control name. A pattern that can't be read is left out. */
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
