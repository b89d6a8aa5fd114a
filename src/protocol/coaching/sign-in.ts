import type { MasterData, UserFieldConfigRow } from '#protocol/sign-in/registration-fields';

/** A field of the forms that coaching tenants configure. */
export interface FieldConfigurationRow extends UserFieldConfigRow {
  readonly IconClassName?: string | null;
  readonly Placeholder?: string | null;
  readonly IsLoginBy?: boolean;
}

/** A field with what there is to choose. */
export interface FilledField extends FieldConfigurationRow {
  readonly data: readonly MasterData[];
  /** The country's code stands within the field. */
  readonly cutomizeDesign: boolean;
  /** It has no place of its own. */
  readonly disableField: boolean;
  /** Nothing is offered to choose. */
  readonly disable?: boolean;
  readonly masterValue?: string;
  readonly countryCodeIsRequired?: boolean;
  readonly extraControlName?: string;
  /** Its choices didn't arrive. */
  readonly hasFailed?: boolean;
}

export interface CoachingSignInRequest {
  readonly domainID: number;
  /** Both empty for somebody who signs in by a secret alone. */
  readonly userFieldCode: string;
  readonly userFieldValue: string;
  readonly PasswordFieldCode: string;
  readonly Password: string;
  readonly IsAdvancedLogin: false;
  readonly Flag: 'LOGIN';
  readonly domainurl: string;
}
