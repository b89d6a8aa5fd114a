import { randomUUID } from 'node:crypto';
import { forgetProof, isVouched, outsideOf, vouchFor } from '#demo-server/outside/memory';
import { postForm } from '#demo-server/outside/relay';
import { fieldReply } from '#demo-server/subjects/sign-in/field-reply';
import { accountNamed, signedIn } from '#demo-server/subjects/sign-in/sign-in';
import { settingOf } from '#demo-server/tenants';
import { type Account, type Call, Refusal, type Subject } from '#demo-server/world';
import { loginModule, mailconfirmation } from '#protocol/sign-in/paths';
import { decodePart } from '#protocol/signing/encryption';

/** Exchanges a code at the tenant's own ADFS, even if the request names another address. */
function exchangeCode(call: Call): string {
  const form = new URLSearchParams(String(call.body));
  const value = (name: string) => form.get(name) ?? '';
  const clients = settingOf(call, 'txtSSOAPPID').split(',');
  const hosts = settingOf(call, 'txtADFSHostUrl').split(',');
  const host = hosts[clients.indexOf(value('client_id'))];
  if (!host) return '';
  const tokens = postForm(call, `${host}/adfs/oauth2/token`, {
    grant_type: value('grant_type'),
    client_id: value('client_id'),
    code: value('code'),
    redirect_uri: value('redirect_uri'),
  });
  if (tokens) vouch(call, tokens);
  if (tokens && value('deviceID')) outsideOf(call.world).phoneTokens.set(value('deviceID'), tokens);
  return tokens ?? '';
}

/** Notes whom the ADFS has signed in. The token comes directly from there, so it needs no check. */
function vouch(call: Call, tokens: string): void {
  const { access_token } = JSON.parse(tokens) as { access_token: string };
  const claims = JSON.parse(decodePart(access_token.split('.')[1] ?? '')) as { email: string };
  if (accountNamed(call.tenant, claims.email)) vouchFor(call, claims.email);
}

/** Signs in by a name alone, but only somebody whom another system has just vouched for. */
function signInByName(call: Call) {
  const { tenant, body } = call;
  const account = accountNamed(tenant, (body as { emailID: string }).emailID);
  if (!account || !isVouched(call, account.person.Email)) return null;
  forgetProof(call, account.person.Email);
  return signedIn(tenant, account);
}

/** The account to which the id in a link belongs. Each id counts once. */
function ownerOf({ tenant, world, body }: Call): Account {
  const { uniqueID } = body as { uniqueID: string };
  const id = outsideOf(world).signOnIds.get(uniqueID);
  outsideOf(world).signOnIds.delete(uniqueID);
  const account = tenant.accounts.find(({ person }) => person.id === id);
  if (!account) throw new Refusal(404);
  return account;
}

function signInById(call: Call) {
  return signedIn(call.tenant, ownerOf(call));
}

/** Signs in by a link's id, and answers with the user's fields, as newer clients need it. */
function signInByIdV10(call: Call) {
  const account = ownerOf(call);
  if (account.state !== 'active') return signedIn(call.tenant, account);
  return fieldReply(account, account.ssoKey);
}

function generateToken({ world }: Call): string {
  const token = randomUUID();
  outsideOf(world).signOnTokens.add(token);
  return token;
}

function validateToken({ world, tenant, body }: Call): boolean {
  const { tokenString, userCode } = body as { tokenString: string; userCode: string };
  const isKnown = outsideOf(world).signOnTokens.delete(tokenString);
  return isKnown && accountNamed(tenant, userCode)?.state === 'active';
}

/** Gives a phone the tokens that were exchanged for it, once. */
function tokensForPhone({ world, query }: Call): string {
  const device = query.get('DeviceID') ?? '';
  const tokens = outsideOf(world).phoneTokens.get(device) ?? '';
  outsideOf(world).phoneTokens.delete(device);
  return tokens;
}

/** Confirms the e-mail address to which a link was sent, once. */
function confirmMail({ world, query }: Call): string {
  if (!outsideOf(world).confirmations.delete(query.get('RowGUID') ?? '')) throw new Refusal(404);
  return 'CONFIRMED';
}

/** The service's part of a sign-on through the company's ADFS. */
export const singleSignOn: Subject = {
  anybody: {
    'POST v1/token/sso/adfs': exchangeCode,
    [`POST ${loginModule.ssoLogin}`]: signInById,
    [`POST ${loginModule.v10_ssoLogin}`]: signInByIdV10,
  },
  applications: {
    [`GET ${loginModule.ssoGenerateToken}`]: generateToken,
    [`POST ${loginModule.ssoValidateToken}`]: validateToken,
    [`GET ${loginModule.mobileAuthorize}`]: tokensForPhone,
    [`POST ${loginModule.ssoLoginInMobile}`]: signInByName,
  },
  visitors: { [`GET ${mailconfirmation.userid}`]: confirmMail },
};
