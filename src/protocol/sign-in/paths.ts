import { md5Hex } from '#protocol/signing/encryption';
import type { UserRecord } from '#protocol/sign-in/user-record';

/** Signing in and up, passwords and codes: paths and records. */
export const loginModule = {
  signIn: 'v1/User/Signin',
  signInCustomActiveDirectory: 'v1/User/SigninCustomActiveDirectory',
  ssoLogin: 'v1/token/sso/login',
  domainList: 'v1/DomainSettings/GetAllDomain',
  ssoGenerateToken: 'v1/token/sso/generate',
  ssoValidateToken: 'v1/token/sso/validate',
  mobileAuthorize: 'v1/token/sso/mobile/Authorize',
  ssoLoginInMobile: 'v1/token/sso/login/mobile',
  ssoLoginUsingJwtToken: 'v1/token/sso/login/jwt',
  deeplinkurl: 'v1/token/deeplinkurl',
  ssoLoginDeeplink: 'v1/token/sso/login/deeplink',
  updateDeepLinkDetails: 'v1/token/deeplink/Status/update',
  isUserExist: 'v1/B2CUser/SSO/Signin',
  getReferenceData: 'v1/B2CUser/getReferenceData',
  getDuplicate_Email: 'v1/User/GetDuplicate_Email',
  checkTempdata: 'v1/B2CUser/checkTempdata',
  getTempData: 'v1/B2CUser/getTempData',
  v10_ssoLogin: 'v1/token/sso/V10_SSO_Login',
  relay: 'v1/BOM/AddCart', // the same path as for orders of the fittings calculator
} as const;

/** Asks for the page that a mailed link stands for, since its address doesn't say that. */
export interface DeepLinkRequest {
  readonly DomainID: string | number;
  readonly UniqueUrl: string;
  /** Sent when the page was opened. */
  readonly Status?: 'OPENED';
}

export interface DeepLinkReply {
  /** The words of the page's address. */
  readonly ReturnUrl: readonly string[];
  /** Whether the link also signs in the user to whom it was sent. */
  readonly IsAutoLogin: boolean;
}

export const b2cRegister = {
  register: 'v1/B2CUser/Registration',
  stateBind: 'v1/Organisation/MasterData',
  cityBind: 'v1/Organisation/MasterData',
  speakUp: 'v1/SpeakUp/Request',
  validateregistrationotp: 'v1/B2CUser/IsRegistrationComplete',
  CouponCode: 'v1/B2CUser/CouponCode',
  runInitialConfiguration: 'v1/B2CUser/RunInitialConfiguration',
  getDistributorDetails: 'v1/B2CUser/DistributorDetails',
  getUserType: 'v1/B2CUser/CheckUserType',
  sendEmail: 'v1/B2CUser/SendEmail',
} as const;

/** A sign-in at the portal, by e-mail address or a distributor's numbers. */
export interface B2cSignInRequest {
  readonly DomainID: string | number;
  readonly UserCode: string;
  readonly Password: string;
  readonly ThirdPartyName: string;
  readonly ARN: string;
  readonly EUIN: string;
  readonly IsAdvancedLogin: boolean;
}

/** The reply to a sign-in at the portal. */
export interface B2cSignInReply extends UserRecord {
  /** A hash that proves that the reply comes from the server; see `userHash`. */
  readonly userhash?: string;
  /** The distributor's numbers with their prefixes. */
  readonly ArnNumber?: string;
  readonly ArnName?: string;
  readonly EuinNumber?: string;
}

/** The result of a coupon's check. Only the first row counts. */
export interface B2cCouponCheckRow {
  /** Why the coupon isn't valid; "" if it is. */
  readonly ccresponse?: string;
  readonly couponCode?: string;
  /** The address of the partner's logo to whom the coupon belongs. */
  readonly logo?: string;
}

/** Sends a welcome mail to a distributor who has confirmed his e-mail address. */
export interface B2cRegistrationMailRequest {
  readonly EUIN: string;
  readonly EmailID: string;
  readonly ARN: string;
  readonly Ref_Domain_ID: string | number;
  readonly UserCode: string;
  readonly UserType: 'distributor';
  readonly Password: '';
}

export interface PartnerSignInReply extends B2cSignInReply {
  /** 1 if the user still has to choose an MPIN. */
  readonly NeedToRegister: number;
}

/** The hash that `userhash` must hold for this user. */
export function userHash({ UserCode = '', Email = '', id, UserType = '' }: HashedFields): string {
  return md5Hex(`${UserCode}${Email}${id ?? ''}${UserType}`);
}

/** The fields of a user that the hash is made of. Refusals leave some out. */
type HashedFields = Partial<Pick<UserRecord, 'UserCode' | 'Email' | 'id' | 'UserType'>>;

export function isGenuineReply(reply: B2cSignInReply): boolean {
  return reply.userhash?.trim().toLowerCase() === userHash(reply);
}

export const b2cuser = {
  requestOTP: 'v1/B2CUser/RequestOTP',
  signIn: 'v1/B2CUser/Signin',
  ThirdPartySignin: 'v1/B2CUser/ThirdPartySignin',
  validateOTP: 'v1/B2CUser/ValidateOTP',
} as const;

export const b2bRegister = {
  register: 'v1/B2BUser/Registration',
  validateotp: 'v1/B2BUser/ValidateOTP',
  requestotp: 'v1/B2BUser/RequestOTP',
  confirmationmail: 'v1/B2BUser/MailConfirmation',
  getUserRegistrationFieldsConfig: 'Admin/MasterManagement/RegistrationFieldConfiguration',
} as const;

/** Registers a visitor by his e-mail address. */
export interface B2bRegistration {
  readonly Ref_Domain_ID: string | number;
  readonly Flag: 'SIGNUP';
  readonly EmailID: string;
  readonly FirstName: string;
  readonly LastName: string;
  readonly MobileNumber: string;
  readonly companyname: string;
  readonly CompanyName: string;
  readonly Password: string;
  readonly UserCode: string;
  readonly Salutation: '6';
  readonly MiddleName: '';
  readonly ScreenName: '';
  readonly Address: '';
  readonly PhoneNumber: '';
  readonly UserImage: '';
  readonly StateID: number;
  readonly CityID: number;
  /** The ids of state, city and occupation. */
  readonly UserMaster: string;
}

/** Requests a one-time code, or has it checked. */
export interface B2bOtpRequest {
  readonly Ref_Domain_ID: string | number;
  readonly RequestedID: string;
  readonly RequestedBy: 'USEREMAIL';
  readonly OTP: string;
  readonly PlainOTP: string;
  readonly Flag: 'SIGNUP' | 'Login';
}

/** Requests a one-time code at the portal for customers, or has it checked. */
export interface B2cOtpRequest extends Omit<B2bOtpRequest, 'Flag'> {
  readonly Flag: 'ForgotPassword' | 'Login';
  readonly Type: 'ForgotPassword' | 'REGISTRATION';
  /** The code as customers type it at the sign-in. Registrations don't send it. */
  readonly IVPlainOTP?: string;
}

export interface B2bMailConfirmation {
  readonly Ref_Domain_Id: string | number;
  readonly User_Email: string;
  readonly Created_By: string;
  readonly Template: '';
  readonly DownloadURL: string;
}

/** Changes a password or PIN. The server wants the new one twice. */
export interface ChangePasswordRequest {
  readonly DomainID: string | number;
  readonly Option: 'ChangePassword';
  readonly UserCode: string;
  readonly OldPassword: string;
  readonly NewPassword: string;
  readonly userEmail: string;
  readonly isSecuredPassword: true;
  /** Also opens the account, after a registration. */
  readonly isUserActivated?: true;
}

export const passwordmanagement = {
  passwordRecovery: 'v1/User/RequestOTP',
  validateOTP: 'v1/User/checkrequestedotp',
  changePassword: 'v1/User/PasswordManagement',
  b2bRequestOTP: 'v1/User/B2BRequestOTP',
} as const;

export const identityProvider = {
  checkuserexist: 'v1/IdentityProvider/CheckUserExist',
  linkuser: 'v1/IdentityProvider/LinkUser',
} as const;

/**
 * Links an account of another service to a user. If they are linked already, his data there are
 * updated.
 */
export interface ProviderLink {
  readonly LMSUSERCODE: string;
  readonly IDP_USERNAME: string;
  readonly IDP_USERFIRSTNAME: string;
  readonly IDP_USERLASTNAME: string;
  readonly IDP_NAME: string;
  readonly IDP_PHOTOURL: string;
  readonly IDP_PROVIDER: string;
  readonly IDP_ID: string;
  readonly Ref_Domain_ID: string | number;
  /** True on phones. */
  readonly ISWEB: boolean;
  readonly DEVICEDETAILS: string;
  readonly IPADDRESS: string;
}

export const Sms = {
  sendSms: 'v1/Sms/Send',
} as const;

export interface SmsMessage {
  readonly from: string;
  readonly to: string;
  readonly body: string;
  readonly sid: string;
}

export const mailconfirmation = {
  userid: 'v1/User/MailConfirmation',
} as const;

export interface SignInRequest {
  readonly DomainID: string | number;
  readonly UserCode: string;
  /** The typed password, or its digest if `IsAdvancedLogin` is set. */
  readonly Password: string;
  readonly IsAdvancedLogin: boolean | number;
  /** The tenant's directory that checks the password. */
  readonly IsCustomAD?: string;
}

/** A value for the tenant's own authentication service. */
export interface RelayParameter {
  readonly ParamName: string;
  readonly ParamValue: string;
}

/** The reply of that service, as XML text. */
export interface RelayReply {
  readonly Content?: string | null;
}

/** Asks the server whether the token of a single sign-on is genuine. */
export interface TokenCheck {
  readonly tokenString: string;
  readonly userCode: string;
  readonly userType: 'adfs';
  readonly browserDetails: string;
}
