/*
 * Keeps one-time codes for each tenant and lets visitors register, prove themselves and set
 * passwords. A request for a code finds an active account and mails the code through the world's
 * outbox; entering it in time opens a period of ten minutes in which the password may be set.
 * Setting a password ends that period and marks the account as finished. Registration stores an
 * unfinished account first and then takes the same path as any request for a code. The map of
 * codes is shared with the portal's sign-in and the sign-up by fields, which read the same proof.
 */
import { perTenant } from '#demo-server/memory';
import { outsideOf } from '#demo-server/outside/memory';
import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import { ownerOf, userFields } from '#demo-server/subjects/sign-in/user-fields';
import { numberOf } from '#protocol/number-of';
import { registrationRows } from '#demo-server/subjects/users/field-rows';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { Communication, type EventTrigger } from '#protocol/communication/paths';
import { decryptWithKey, encryptWithKey, payloadKey } from '#protocol/signing/encryption';
import {
  codeDigest,
  codeReplies,
  type FieldOtpRequest,
  type OtpRequest,
} from '#protocol/sign-in/one-time-code';
import type {
  FoundUser,
  ManagePasswordRequest,
  UserFieldCheck,
} from '#protocol/sign-in/registration-fields';
import {
  type B2bMailConfirmation,
  type B2bOtpRequest,
  b2bRegister,
  type B2bRegistration,
  type ChangePasswordRequest,
  loginModule,
  passwordmanagement,
} from '#protocol/sign-in/paths';
import { addmodifyuser, addModifyUserFields } from '#protocol/users/paths';

/**
 * An entry is replaced as a whole when a new code is sent, so an older code stops working and a
 * proof already given is lost. Only provenUntil changes in place.
 */
interface IssuedCode {
  readonly code: string;
  /** When a code was requested, in milliseconds since 1970, newest last. */
  readonly asked: readonly number[];
  /** Until when a new password may be set; 0 until the code was entered. */
  provenUntil: number;
}

/** One-time codes by user id. */
export const codesOf = perTenant(() => new Map<number, IssuedCode>());

const minutes = 60_000;
export const codeValidity = 10 * minutes;
/** How many codes a user may request within a quarter of an hour. */
const limit = 3;

/** The account that a code is requested for, found by a name or by one of its fields. */
function asker({ tenant, body }: Call): Account | undefined {
  // Several kinds of request end here, told apart by the fields they carry. RequestedBy decides
  // first, then a filled UserFieldValue, and only then the code or e-mail address.
  const { UserCode, UserEmail, UserFieldValue } = body as OtpRequest &
    Partial<Pick<FieldOtpRequest, 'UserFieldValue'>>;
  const { RequestedBy, RequestedID } = body as Partial<B2bOtpRequest>;
  if (RequestedBy === 'USEREMAIL') return accountNamed(tenant, RequestedID ?? '');
  return UserFieldValue
    ? ownerOf(tenant, UserFieldValue)
    : accountNamed(tenant, UserCode || UserEmail);
}

/**
 * An account that isn't active gets the same reply as an unknown one, and no mail.
 */
function requestCode(call: Call): string {
  const account = asker(call);
  return account?.state === 'active' ? sendCode(call, account) : codeReplies.unknown;
}

/** Mails a new code, unless too many were requested. */
export function sendCode(
  { tenant, world }: Pick<Call, 'tenant' | 'world'>,
  { person: { Email, id } }: Account,
): string {
  const codes = codesOf(tenant);
  const now = Date.now();
  // Requests older than a quarter of an hour drop out. After requests at 12:00, 12:05 and 12:10,
  // one at 12:14 is refused, but one at 12:15 passes because the first no longer counts.
  const asked = (codes.get(id)?.asked ?? []).filter((time) => now - time < 15 * minutes);
  // Returning before the map is written leaves the last code usable and doesn't count the refused
  // request.
  if (asked.length >= limit) return codeReplies.limit;
  // The last six digits of a random 32-bit number become the code. A short number is filled up
  // with zeros, so 42 gives 000042; the code has to stay a string to keep them.
  const code = String(crypto.getRandomValues(new Uint32Array(1))[0])
    .slice(-6)
    .padStart(6, '0');
  codes.set(id, { code, asked: [...asked, now], provenUntil: 0 });
  world.outbox.push({ kind: 'mail', to: Email, subject: 'Your code', body: `<p>${code}</p>` });
  return codeReplies.sent;
}

/**
 * Age counts from the newest request. A code asked for at 12:00 is still good just before 12:10,
 * but not at 12:10 itself.
 */
function isFresh({ asked }: IssuedCode): boolean {
  return Date.now() - (asked.at(-1) ?? 0) < codeValidity;
}

/**
 * Compares the entered code, which arrives in Base64, with the one stored for the account. A wrong
 * code gets a plain word, while a right one gets a digest that tells the client whether it was
 * still valid or had expired.
 */
export function checkCode(call: Call): string {
  const { tenant } = call;
  const { OTP } = call.body as OtpRequest;
  const account = asker(call);
  const issued = account && codesOf(tenant).get(account.person.id);
  if (!issued || issued.code !== atob(OTP)) return 'INVALIDOTP';
  const isValid = isFresh(issued);
  // The proof runs from the moment of entry, not from the request: a code asked for at 12:00 and
  // entered at 12:09 allows a new password until 12:19.
  if (isValid) issued.provenUntil = Date.now() + codeValidity;
  const key = String(tenant.settings['txtAPPKEY']);
  return codeDigest(isValid ? 'valid' : 'expired', key, issued.code);
}

/**
 * Whether the caller may set this password: his own, or after the code that was sent to its owner.
 */
function mayChange({ tenant, account: caller }: Call, account: Account): boolean {
  // No entry counts as a proof that ended in 1970. A visitor has no account of his own, so for him
  // the first test below fails and the code decides.
  const provenUntil = codesOf(tenant).get(account.person.id)?.provenUntil ?? 0;
  return caller === account || provenUntil > Date.now();
}

/**
 * Sets a password from encrypted fields. The checks run in order, and nothing is written until the
 * last one has passed.
 */
function changePassword(call: Call): { message: string } {
  const { tenant, body } = call;
  const key = payloadKey(String(tenant.settings['txtAPPKEY']));
  const request = body as ChangePasswordRequest;
  // Empty fields aren't decrypted, so an empty UserCode falls through to the e-mail address.
  const read = (text: string) => (text ? decryptWithKey(text, key) : '');
  const account = accountNamed(tenant, read(request.UserCode) || read(request.userEmail));
  if (!account || !mayChange(call, account)) return { message: 'NoSuchUser' };
  const password = read(request.NewPassword);
  // OldPassword has to repeat the new password here. The current one comes from the account, and
  // the next line refuses a new password equal to it.
  if (!password || password !== read(request.OldPassword)) return { message: 'PasswordMismatch' };
  if (password === account.password) return { message: 'PasswordMatch' };
  account.password = password;
  account.isNew = false;
  // Deleting the entry uses up the proof, so another change needs another code. It also forgets
  // the earlier requests, so the count towards the limit starts again.
  codesOf(tenant).delete(account.person.id);
  return { message: 'Password Changed Successfully.' };
}

/**
 * Looks for a value in the fields named in a comma-separated list, in capitals or small letters.
 * An account gives one row for each field that matches, so it can appear twice. A field without a
 * read function matches nothing.
 */
function findUser({ tenant, body }: Call): FoundUser[] {
  const { UserFieldCode, UserFieldValue } = body as UserFieldCheck;
  const asked = UserFieldCode.toLowerCase().split(',');
  const fields = userFields.filter(({ id }) => asked.includes(id.toLowerCase()));
  return tenant.accounts.flatMap(({ person, isNew }) =>
    fields
      .filter(({ read }) => read?.(person).toLowerCase() === UserFieldValue.toLowerCase())
      .map(({ id, read }) => ({
        Ref_User_ID: person.id,
        userFieldCode: id,
        userFieldStartValue: read?.(person) ?? '',
        isRegistrationDone: !isNew,
      })),
  );
}

/** Sets a password. The reply is a number if the caller has no right to. */
function managePassword(call: Call): string | number {
  const request = call.body as ManagePasswordRequest;
  const { userCurrentPasswordValue: current, userFieldValue: fresh } = request;
  const id = numberOf(request.ref_User_ID);
  const account = call.tenant.accounts.find(({ person }) => person.id === id);
  const isOwn = account === call.account;
  // A signed-in owner must give his current password; for another account a code must have been
  // entered. The test for a missing account has to come first, because a visitor with an unknown
  // id would otherwise compare undefined with undefined and count as the owner.
  if (!account || (isOwn ? current !== account.password : !mayChange(call, account))) return 1;
  if (!fresh || fresh !== request.userConfirmValue) return 'PASSWORDMISMATCH';
  account.password = fresh;
  account.isNew = false;
  codesOf(call.tenant).delete(account.person.id);
  return 'USERPASSWORDUPDATED';
}

/** The link by which a user sets a first or new password. Its page sends him a code. */
export function welcomeLink({ settings }: Tenant, { person }: Account, home: string): string {
  const key = String(settings['txtAPPKEY']).slice(0, 16);
  // Base64 can contain a slash, a plus or an equals sign. Encoding them keeps the token a single
  // segment of the path.
  return `${home}/setnewpassword/${encodeURIComponent(btoa(encryptWithKey(person.Email, key)))}`;
}

/** Sends the mail of an event to the user in the request. */
function triggerEvent({ tenant, world, origin, body }: Call): string {
  const { Event_Identifier, TriggerFor_User } = body as EventTrigger;
  const account = tenant.accounts.find(({ person }) => person.id === numberOf(TriggerFor_User));
  // Other events and unknown users send nothing, yet the reply is the same.
  if (account && Event_Identifier === 'EVT_USER_FORGOT_PASSWORD') {
    const text = `<a href="${welcomeLink(tenant, account, origin)}">Choose a new password</a>`;
    world.outbox.push({ kind: 'mail', to: account.person.Email, subject: 'Password', body: text });
  }
  return 'SUCCESS';
}

/** Registers an account. It stays closed until its owner has entered the code and chosen a PIN. */
function register(call: Call): string {
  const { tenant, body } = call;
  const { EmailID, FirstName, LastName, MobileNumber } = body as B2bRegistration;
  const known = accountNamed(tenant, EmailID);
  // An unfinished registration may be repeated: the known account goes to putAccount, which
  // replaces it under the same id. Codes are kept by id, so repeating doesn't reset the limit.
  if (known && !known.isNew) return 'Email id already exists';
  const named = { FirstName, LastName, full_name: `${FirstName} ${LastName}`, Email: EmailID };
  // The random password holds the place until the owner sets his own.
  const [password, ssoKey] = [crypto.randomUUID(), crypto.randomUUID()];
  const own = { password, ssoKey, isNew: true, authorityIDs: [] };
  putAccount(tenant, { ...named, MobileNumber, UserType: 'User' }, own, known);
  const request = { RequestedBy: 'USEREMAIL', RequestedID: EmailID };
  // The code is requested only after the account is stored, since requestCode looks it up again by
  // the address in this new body.
  return requestCode({ ...call, body: request });
}

function mailConfirmation({ tenant, world, origin, body }: Call): string {
  const account = accountNamed(tenant, (body as B2bMailConfirmation).User_Email);
  if (!account) return 'FAILED';
  const id = crypto.randomUUID();
  // The random id in the link leads back to the user, so the link itself doesn't show his number.
  outsideOf(world).confirmations.set(id, account.person.id);
  const link = `<a href="${origin}/mailconfirmation/${id}">Confirm your address</a>`;
  world.outbox.push({ kind: 'mail', to: account.person.Email, subject: 'Welcome', body: link });
  return 'SEND';
}

/** How many accounts share an e-mail address; 0 if only one has it. */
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
    [`POST ${b2bRegister.register}`]: register,
    [`POST ${b2bRegister.requestotp}`]: requestCode,
    [`POST ${b2bRegister.validateotp}`]: checkCode,
    [`POST ${b2bRegister.confirmationmail}`]: mailConfirmation,
    [`GET ${b2bRegister.getUserRegistrationFieldsConfig}`]: ({ tenant }) =>
      registrationRows(tenant),
    [`POST ${addModifyUserFields.CheckUserFieldValue}`]: findUser,
    [`POST ${addmodifyuser.managePassword}`]: managePassword,
    [`POST ${Communication.EventTrigger}`]: triggerEvent,
  },
};
