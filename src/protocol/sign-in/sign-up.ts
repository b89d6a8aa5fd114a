import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';

/** Registers a visitor with the tenant's configured fields. */
export interface RegistrationRecord {
  readonly userFieldMapping: readonly FieldMapping[];
  /** Ids of his values in the user masters, joined by ",", with the type of user at the end. */
  readonly userMasterDataIDs: string;
  readonly ref_Domain_ID: string | number;
  /** The user's id if he has begun to register before, else 0. */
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

/** The values in a form by control name. Those of user masters are ids. */
export type FormValues = Readonly<Record<string, string>>;

const isOf = (name: string, wanted: string) => name.toLowerCase() === wanted.toLowerCase();

/** The codes of all countries but those where a first 0 belongs to the number. */
const dropsZero = /^\+(?!(39|22[569]|242|378|992)$)\d+$/;

/** A mobile number behind its country's code. The 0 that is dialled only at home would lead nowhere. */
export function mobileNumber(countryCode: string, typed: string): string {
  return countryCode + (dropsZero.test(countryCode) ? typed.replace(/^0/, '') : typed);
}

/** The record that registers a visitor, with the first password that the page has made for him. */
export function registrationRecord(
  fields: readonly UserFieldDefinition[],
  values: FormValues,
  own: {
    readonly domainID: string | number;
    readonly userID: number;
    readonly password: number;
    /** The code before the mobile number, such as "+31". */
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
        return mapping(id, isMobile ? mobileNumber(own.countryCode, value) : value);
      }),
    userMasterDataIDs: `${ids.join()}~GUEST`,
    ref_Domain_ID: own.domainID,
    ref_User_ID: own.userID,
    authorityIDs: '',
    userAccessLevel: 'user',
    isRegistrationDone: false,
  };
}

/**
 * Stands before digits with signs between them: Arabic text would turn "612****78" into "78****612".
 */
const leftToRight = '\u200e';

/** An e-mail address with only its first letters, the last ones before "@", and all after it. */
export function maskedEmail(email: string, shown = 1): string {
  const at = email.lastIndexOf('@');
  const name = email.slice(0, at);
  const hidden = name.length - 2 * shown;
  const masked = hidden < 1 ? name : name.slice(0, shown) + '*'.repeat(hidden) + name.slice(-shown);
  return leftToRight + masked + email.slice(at);
}

/** A mobile number of which only the first three digits and three of the last show. */
export function maskedMobile(mobile: string): string {
  return leftToRight + mobile.slice(0, 3) + '****' + mobile.slice(7, 10);
}
