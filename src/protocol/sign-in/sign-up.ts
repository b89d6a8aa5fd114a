import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';

/** A visitor who registers himself. */
export interface RegistrationRecord {
  readonly userFieldMapping: readonly FieldMapping[];
  /** Ids of master values, joined by ",", then the kind of user. */
  readonly userMasterDataIDs: string;
  readonly ref_Domain_ID: string | number;
  /** 0, or somebody whose registration was never finished. */
  readonly ref_User_ID: number;
  readonly authorityIDs: '';
  readonly userAccessLevel: 'user';
  readonly isRegistrationDone: false;
}

interface FieldMapping {
  readonly isEncrypted: boolean;
  readonly userFieldCode: string;
  readonly userFieldEndValue: '';
  readonly userFieldStartValue: string;
}

export interface LoginProcessRequest {
  readonly domainID: string | number;
  readonly userFieldCode: string;
  readonly userFieldValue: string;
  readonly PasswordFieldCode: string;
  readonly Password: string;
  readonly IsAdvancedLogin: false;
  readonly Flag: 'SIGNUP' | 'LOGIN';
  readonly isRegistrationDone?: true;
  readonly domainurl?: string;
}

/** The values by control name; masters hold the ids of their values. */
export type FormValues = Readonly<Record<string, string>>;

const isOf = (name: string, wanted: string) => name.toLowerCase() === wanted.toLowerCase();

/** The record of somebody whose first password is made here. */
export function registrationRecord(
  fields: readonly UserFieldDefinition[],
  values: FormValues,
  own: {
    readonly domainID: string | number;
    readonly userID: number;
    readonly password: number;
    /** Stands before the mobile number, such as "+31". */
    readonly countryCode: string;
  },
): RegistrationRecord {
  const mapping = (id: string, value: string, isEncrypted = false): FieldMapping => ({
    isEncrypted,
    userFieldCode: id.toLowerCase(),
    userFieldEndValue: '',
    userFieldStartValue: value,
  });
  const filled = fields.filter(({ type }) => !isOf(type, 'Button'));
  const masters = filled.filter(({ userMasterOrField }) => !isOf(userMasterOrField, 'UserField'));
  const ids = masters.map(({ controlName }) => values[controlName]).filter(Boolean);
  return {
    userFieldMapping: filled
      .filter((field) => !masters.includes(field))
      .flatMap(({ controlName, fieldName, id }) => {
        if (isOf(fieldName, 'Password')) return mapping(id, String(own.password), true);
        const value = values[controlName];
        if (!value) return [];
        const isMobile = isOf(controlName, 'MobileNumber');
        return mapping(id, isMobile ? own.countryCode + value : value);
      }),
    userMasterDataIDs: `${ids.join()}~GUEST`,
    ref_Domain_ID: own.domainID,
    ref_User_ID: own.userID,
    authorityIDs: '',
    userAccessLevel: 'user',
    isRegistrationDone: false,
  };
}

/** So many first letters, as many before "@", and all after it. */
export function maskedEmail(email: string, shown = 1): string {
  const at = email.lastIndexOf('@');
  const name = email.slice(0, at);
  const hidden = name.length - 2 * shown;
  return hidden < 1
    ? email
    : name.slice(0, shown) + '*'.repeat(hidden) + name.slice(-shown) + email.slice(at);
}

/** The first three digits, and three of the last. */
export function maskedMobile(mobile: string): string {
  return mobile.slice(0, 3) + '****' + mobile.slice(7, 10);
}
