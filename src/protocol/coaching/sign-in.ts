import type { MasterData, UserFieldConfigRow } from '#protocol/sign-in/registration-fields';

/** A field of the forms that coaching tenants configure. */
export interface FieldConfigurationRow extends UserFieldConfigRow {
  readonly IconClassName?: string | null;
  readonly Placeholder?: string | null;
  readonly IsLoginBy?: boolean;
}

/** A form's field with its choices. */
export interface FilledField extends FieldConfigurationRow {
  readonly data: readonly MasterData[];
  /** Whether the country's code stands within the field. */
  readonly cutomizeDesign: boolean;
  /** Whether the form shows it as part of another field. */
  readonly disableField: boolean;
  /** Whether there is nothing to choose. */
  readonly disable?: boolean;
  readonly masterValue?: string;
  readonly countryCodeIsRequired?: boolean;
  readonly extraControlName?: string;
  /** Whether its choices couldn't be loaded. */
  readonly hasFailed?: boolean;
}

export interface CoachingSignInRequest {
  readonly domainID: number;
  /** The field and value by which somebody signs in; empty if he uses a secret alone. */
  readonly userFieldCode: string;
  readonly userFieldValue: string;
  readonly PasswordFieldCode: string;
  readonly Password: string;
  readonly IsAdvancedLogin: false;
  readonly Flag: 'LOGIN';
  readonly domainurl: string;
}
