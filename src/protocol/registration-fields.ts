/** A field that the tenant's forms ask for, as its administrator configured it. */
export interface UserFieldConfigRow {
  readonly UserMasterAndFieldName: string;
  readonly Description: string;
  readonly Label: string;
  /** The kind of control, such as "LISTVIEW" or "Button". */
  readonly ControlName: string;
  readonly SpecialCharacters: string;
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
}

/** Whether somebody is known by a value of his fields. */
export interface UserFieldCheck {
  readonly DomainID: string | number;
  /** The ids of all fields that may hold it, each followed by ",". */
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
  readonly IsLoginField: true;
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

/** The key of a field in forms: its name without blanks. */
export function controlName({ UserMasterAndFieldName }: UserFieldConfigRow): string {
  return UserMasterAndFieldName.replace(/\s/g, '');
}
