import { md5Hex, toBase64 } from '#protocol/signing/encryption';

/** The words that the server's verdict on a code is made of. */
const verdictWords = { valid: 'VALIDOTP', expired: 'OTPEXPIRED' } as const;

/** A code is asked for, and later checked, with the same record. */
export interface OtpRequest {
  readonly Ref_User_ID: 0;
  readonly UserEmail: string;
  readonly UserCode: string;
  readonly Ref_Domain_ID: string | number;
  readonly Flag: string;
  /** The code in Base64; "" in a request. */
  readonly OTP: string;
  readonly PlainOTP: string;
}

/** What the server says when somebody asks for a code. */
export const codeReplies = {
  sent: 'OTP send to registered mail id.',
  alsoSent: 'OTP send to registered email id.',
  limit: 'Maximum number for OTP request has been exceed. Please try after 15 minutes.',
  unknown: 'Email ID / UserName Does Not Exist.',
} as const;

export function codeDigest(
  verdict: keyof typeof verdictWords,
  secretKey: string,
  code: string,
): string {
  return md5Hex(verdictWords[verdict] + secretKey + code);
}

/** Only whoever knows the tenant's secret can say that a code is right. */
export function readVerdict(
  reply: string,
  secretKey: string,
  code: string,
): 'valid' | 'expired' | 'wrong' {
  if (reply === codeDigest('valid', secretKey, code)) return 'valid';
  return reply === codeDigest('expired', secretKey, code) ? 'expired' : 'wrong';
}

/** A code as the user typed it, whatever that was. */
export function typedCode(code: string): { readonly OTP: string; readonly PlainOTP: string } {
  return { OTP: toBase64(new TextEncoder().encode(code)), PlainOTP: code };
}

/** What the server hears of a code that goes to one of a user's own fields, such as his number. */
export interface FieldOtpRequest {
  readonly UserFieldCode: string;
  readonly UserFieldValue: string;
  readonly OTP: string | null;
  readonly PlainOTP: string;
  readonly Ref_Domain_ID: string | number;
  readonly Flag: string;
  readonly Ref_User_ID: '';
  readonly UserCode: '';
  readonly UserEmai: string;
  readonly RequestedID: string | null;
  readonly RequestedBy: string | null;
}
