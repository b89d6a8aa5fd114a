import { md5Hex, toBase64 } from '#protocol/signing/encryption';

/** The words from which the server's reply to a code is made, with a hash that proves it. */
const verdictWords = { valid: 'VALIDOTP', expired: 'OTPEXPIRED' } as const;

/** Requests a code, and later has it checked. */
export interface OtpRequest {
  readonly Ref_User_ID: 0;
  readonly UserEmail: string;
  readonly UserCode: string;
  readonly Ref_Domain_ID: string | number;
  readonly Flag: string;
  /** The typed code in Base64; "" to request one. */
  readonly OTP: string;
  readonly PlainOTP: string;
}

/** The replies to a request for a code. */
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

/**
 * Reads the reply to a code. It holds a hash that only the server can make, so nobody else can
 * accept a code.
 */
export function readVerdict(
  reply: string,
  secretKey: string,
  code: string,
): 'valid' | 'expired' | 'wrong' {
  if (reply === codeDigest('valid', secretKey, code)) return 'valid';
  return reply === codeDigest('expired', secretKey, code) ? 'expired' : 'wrong';
}

/** The typed code in both forms that the server wants. */
export function typedCode(code: string): { readonly OTP: string; readonly PlainOTP: string } {
  return { OTP: toBase64(new TextEncoder().encode(code)), PlainOTP: code };
}

/** Requests a code for one of the user's fields, such as his mobile number. */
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
