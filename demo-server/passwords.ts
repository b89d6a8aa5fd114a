/*
 * Lets users change their passwords, also forgotten ones. Without the old password, three calls
 * follow one another: requestCode mails a code of six digits, checkCode marks it as proven for ten
 * minutes, and changePassword takes the new password and deletes the code. They share world.codes,
 * which is keyed by the person's id.
 */
import { accountNamed } from '#demo-server/sign-in';
import type { Account, Call, IssuedCode, Subject } from '#demo-server/world';
import { decryptWithKey, payloadKey } from '#protocol/encryption';
import { codeDigest, codeReplies, type OtpRequest } from '#protocol/one-time-code';
import { type ChangePasswordRequest, loginModule, passwordmanagement } from '#protocol/sign-in';

const minutes = 60_000;
const validity = 10 * minutes;
/** So many codes are sent within a quarter of an hour. */
const limit = 3;

function requestCode({ tenant, world, body }: Call): string {
  const { UserCode, UserEmail } = body as OtpRequest;
  const account = accountNamed(tenant, UserCode || UserEmail);
  if (account?.state !== 'active') return codeReplies.unknown;
  const { id, Email } = account.person;
  const now = Date.now();
  // Older requests drop out of the count. A fourth one within 15 minutes is refused, and isn't
  // recorded itself.
  const asked = (world.codes.get(id)?.asked ?? []).filter((time) => now - time < 15 * minutes);
  if (asked.length >= limit) return codeReplies.limit;
  // Takes the last six digits of a random 32-bit number; a short one such as 4294 becomes 004294.
  const code = String(crypto.getRandomValues(new Uint32Array(1))[0])
    .slice(-6)
    .padStart(6, '0');
  // A new code replaces the last one and withdraws its proof, but the times are carried over, or
  // the limit would never be reached.
  world.codes.set(id, { code, asked: [...asked, now], provenUntil: 0 });
  world.outbox.push({ kind: 'mail', to: Email, subject: 'Your code', body: `<p>${code}</p>` });
  return codeReplies.sent;
}

/**
 * The last entry of asked is the time at which the current code was made.
 */
function isFresh({ asked }: IssuedCode): boolean {
  return Date.now() - (asked.at(-1) ?? 0) < validity;
}

function checkCode({ tenant, world, body }: Call): string {
  const { UserCode, UserEmail, OTP } = body as OtpRequest;
  const account = accountNamed(tenant, UserCode || UserEmail);
  const issued = account && world.codes.get(account.person.id);
  if (!issued || issued.code !== atob(OTP)) return 'INVALIDOTP';
  const isValid = isFresh(issued);
  if (isValid) issued.provenUntil = Date.now() + validity;
  const key = String(tenant.settings['txtAPPKEY']);
  // An expired code gets a digest of its own, and provenUntil stays as it was.
  return codeDigest(isValid ? 'valid' : 'expired', key, issued.code);
}

/** A user may change his own; anybody else needs a code that was sent to the user. */
function mayChange({ world, account: caller }: Call, account: Account): boolean {
  const provenUntil = world.codes.get(account.person.id)?.provenUntil ?? 0;
  return caller === account || provenUntil > Date.now();
}

function changePassword(call: Call): { message: string } {
  const { tenant, world, body } = call;
  const key = payloadKey(String(tenant.settings['txtAPPKEY']));
  const request = body as ChangePasswordRequest;
  // Empty fields skip the decryption, so a request may leave out either the user code or the
  // address.
  const read = (text: string) => (text ? decryptWithKey(text, key) : '');
  const account = accountNamed(tenant, read(request.UserCode) || read(request.userEmail));
  if (!account || !mayChange(call, account)) return { message: 'NoSuchUser' };
  const password = read(request.NewPassword);
  // Both fields must hold the same text, so OldPassword repeats the new password; the current one
  // is compared in the next step.
  if (!password || password !== read(request.OldPassword)) return { message: 'PasswordMismatch' };
  if (password === account.password) return { message: 'PasswordMatch' };
  account.password = password;
  // A proof serves for one change, as it goes with the code.
  world.codes.delete(account.person.id);
  return { message: 'Password Changed Successfully.' };
}

/** How many accounts share the address; 0 when it is one person's own. */
function countSharing({ tenant, query }: Call): number {
  const wanted = (query.get('USER_EMAIL') ?? '').toLowerCase();
  const owners = tenant.accounts.filter(({ person }) => person.Email.toLowerCase() === wanted);
  return owners.length > 1 ? owners.length : 0;
}

export const passwords: Subject = {
  visitors: {
    [`GET ${loginModule.getDuplicate_Email}`]: countSharing,
    [`POST ${passwordmanagement.passwordRecovery}`]: requestCode,
    [`POST ${passwordmanagement.validateOTP}`]: checkCode,
    [`POST ${passwordmanagement.changePassword}`]: changePassword,
  },
};
