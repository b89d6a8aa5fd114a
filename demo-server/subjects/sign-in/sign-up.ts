/*
 * Lets visitors register and sign in with fields that are found by name and read from a list of
 * codes and values. Registering stores an unfinished account and sends its password as a text
 * message. The first sign-in needs that password and a code entered shortly before, whose proof
 * comes from the shared map of codes; it then marks the account as finished. Until then the
 * account can be registered again or have its password resent.
 */
import { signInByNumber } from '#demo-server/subjects/coaching/sign-in';
import { fieldReply } from '#demo-server/subjects/sign-in/field-reply';
import { putAccount } from '#demo-server/subjects/sign-in/new-account';
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { accountNamed } from '#demo-server/subjects/sign-in/sign-in';
import { ownerOf, userFields } from '#demo-server/subjects/sign-in/user-fields';
import { saveUser } from '#demo-server/subjects/users/user-editor';
import { keepOthers, mastersWith } from '#demo-server/subjects/users/user-values';
import type { Account, Call, Subject } from '#demo-server/world';
import type { LoginProcessRequest, RegistrationRecord } from '#protocol/sign-in/sign-up';
import { addmodifyuser } from '#protocol/users/paths';

/**
 * The id is in small letters, so the codes in a registration must be too. An unknown name gives
 * undefined, which matches no code, and the value is then "".
 */
const idOf = (name: string) => userFields.find((field) => field.name === name)?.id.toLowerCase();

function sendPassword({ world }: Call, { password, person }: Account): void {
  const body = `Your password is ${password}`;
  world.outbox.push({ kind: 'text', to: person.MobileNumber, subject: '', body });
}

/** Registers a visitor. Only new accounts, or unfinished ones, can be written. */
function register(call: Call): string {
  const { tenant, body } = call;
  const { userFieldMapping, userMasterDataIDs } = body as RegistrationRecord;
  const value = (name: string) =>
    userFieldMapping.find(({ userFieldCode }) => userFieldCode === idOf(name))
      ?.userFieldStartValue ?? '';
  const email = value('Email ID');
  const known = ownerOf(tenant, email);
  if (!email || (known && !known.isNew)) return 'REFUSED';
  const full_name = value('Full Name');
  const named = { full_name, FirstName: full_name, LastName: '', Email: email };
  // Only the part before the first ~ is used: "a~b~c" becomes "a".
  const UserMasters = mastersWith(tenant, userMasterDataIDs.replace(/~.*/, ''));
  const person = { MobileNumber: value('Mobile Number'), UserType: 'User', UserMasters };
  const own = { password: value('Password'), isNew: true, authorityIDs: [] };
  // putAccount returns a new object, and a replaced one is no longer in the list. The steps below
  // must therefore work on this account, not on known.
  const account = putAccount(tenant, { ...named, ...person }, own, known);
  keepOthers(tenant, account, userFieldMapping);
  sendPassword(call, account);
  return known ? 'USERMODIFIED' : 'USERADDED';
}

/** Signs in by one of the user's fields. A new user must have entered his code. */
function signIn(call: Call) {
  const { tenant, body } = call;
  if (tenant.kind === 'coaching') return signInByNumber(call);
  const { userFieldValue, Password, Flag } = body as LoginProcessRequest;
  // The configured fields are tried first; the user's code or e-mail address is only the second
  // choice.
  const account = ownerOf(tenant, userFieldValue) ?? accountNamed(tenant, userFieldValue);
  const isProven = (codesOf(tenant).get(account?.person.id ?? 0)?.provenUntil ?? 0) > Date.now();
  // A finished account passes at once. A new one needs both the SIGNUP flag and the proof. With no
  // account this is true as well, but the test of the state below refuses it.
  const isAllowed = !account?.isNew || (Flag === 'SIGNUP' && isProven);
  if (account?.state !== 'active' || account.password !== Password || !isAllowed) {
    return { Message: 'USERANDPASSWORDINCORRECT' };
  }
  // This comes only after the checks, because it ends the registration: register then refuses the
  // address, and resendPassword returns an empty list.
  account.isNew = false;
  return fieldReply(account, Password);
}

function resendPassword(call: Call): unknown[] {
  const { UserFieldValue } = call.body as { UserFieldValue: string };
  const account = ownerOf(call.tenant, UserFieldValue);
  if (!account?.isNew) return [];
  sendPassword(call, account);
  return [{ Ref_User_ID: account.person.id }];
}

/** Registration and sign-in with the fields that a tenant has configured. */
export const signUps: Subject = {
  visitors: {
    [`POST ${addmodifyuser.addmodifyuser}`]: (call) =>
      call.account ? saveUser(call) : register(call),
    [`POST ${addmodifyuser.loginProcess}`]: signIn,
    [`POST ${addmodifyuser.requestPassword}`]: resendPassword,
  },
};
