import { perTenant } from '#demo-server/memory';
import { vouchFor } from '#demo-server/outside/memory';
import { carryOutRules } from '#demo-server/subjects/audiences/rules';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { encryptWithKey, md5Hex, payloadKey } from '#protocol/signing/encryption';
import { loginModule } from '#protocol/sign-in/paths';
import type { UserRecord } from '#protocol/sign-in/user-record';

/** The service's replies to a sign-in, which clients compare word by word. */
export const sentences = {
  active: 'User Login Successful.',
  locked: 'You are Locked at Login. Contact Your Reporting Authority.',
  deactivated: 'User may be deactivated in the System. Contact System Administrator.',
  refused: 'User Login Failed. Please Check Username and Password.',
} as const;

interface Credentials {
  readonly UserCode: string;
  readonly Password: string;
  readonly IsAdvancedLogin?: boolean | number;
}

/** The account with this code or e-mail address, in capitals or small letters. */
export function accountNamed(
  { accounts }: Pick<Tenant, 'accounts'>,
  name: string,
): Account | undefined {
  const wanted = name.trim().toLowerCase();
  return accounts.find(({ person }) =>
    [person.UserCode, person.Email].some((own) => own.toLowerCase() === wanted),
  );
}

/** The user's data in the reply to a sign-in. */
export function userRecord({ person, ssoKey }: Account, apiSecretKey: string): UserRecord {
  const userSSOKey = encryptWithKey(ssoKey, payloadKey(apiSecretKey));
  return { ...person, Message: sentences.active, userSSOKey };
}

export function signIn(tenant: Tenant, { UserCode, Password, IsAdvancedLogin }: Credentials) {
  const key = String(tenant.settings['txtAPPKEY']);
  const account = accountNamed(tenant, UserCode);
  const digest = (secret: string) => (IsAdvancedLogin ? md5Hex(`${secret}${key}`) : secret);
  // A client whose session began elsewhere has only the secret that signs its requests.
  const secrets = account ? [account.password, account.ssoKey].map(digest) : [];
  if (!account || !secrets.includes(Password)) return { Message: sentences.refused };
  return signedIn(tenant, account);
}

/** The users' sign-ins. Everybody has two from before the demo. */
export const signInsOf = perTenant(({ accounts }) =>
  accounts.flatMap(({ person }) =>
    ['2026-05-04T07:55:00', '2026-05-18T08:10:00'].map((time) => ({
      userID: person.id,
      time: new Date(time),
    })),
  ),
);

/** The reply to somebody who has proved his identity. His account may be locked all the same. */
export function signedIn(tenant: Tenant, account: Account): { readonly Message: string } {
  const { state } = account;
  if (state !== 'active') return { Message: sentences[state] };
  carryOutRules(tenant, account);
  signInsOf(tenant).push({ userID: account.person.id, time: new Date() });
  return userRecord(account, String(tenant.settings['txtAPPKEY']));
}

/** Signs in by password. After that, the user may link an account of another service. */
function signInByPassword(call: Call) {
  const { body, tenant } = call;
  const { UserCode } = body as Credentials;
  const reply = signIn(tenant, body as Credentials);
  const id = accountNamed(tenant, UserCode)?.person.id;
  if (reply.Message === sentences.active) vouchFor(call, `password of ${String(id)}`);
  return reply;
}

export const signIns: Subject = {
  visitors: {
    [`POST ${loginModule.signIn}`]: signInByPassword,
    [`POST ${loginModule.signInCustomActiveDirectory}`]: signInByPassword,
  },
};
