import { randomUUID } from 'node:crypto';
import { postForm } from '#demo-server/outside/relay';
import { accountNamed } from '#demo-server/sign-in';
import { settingOf } from '#demo-server/tenants';
import type { Call, Subject } from '#demo-server/world';
import { loginModule } from '#protocol/sign-in';

/** Exchanges a code at the tenant's own ADFS, whatever address the request names. */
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
  if (tokens && value('deviceID')) call.world.outside.phoneTokens.set(value('deviceID'), tokens);
  return tokens ?? '';
}

function generateToken({ world }: Call): string {
  const token = randomUUID();
  world.outside.signOnTokens.add(token);
  return token;
}

function validateToken({ world, tenant, body }: Call): boolean {
  const { tokenString, userCode } = body as { tokenString: string; userCode: string };
  const isKnown = world.outside.signOnTokens.delete(tokenString);
  return isKnown && accountNamed(tenant, userCode)?.state === 'active';
}

/** Hands a phone, once, the tokens that were exchanged for it. */
function tokensForPhone({ world, query }: Call): string {
  const device = query.get('DeviceID') ?? '';
  const tokens = world.outside.phoneTokens.get(device) ?? '';
  world.outside.phoneTokens.delete(device);
  return tokens;
}

/** The service's part of a sign-on through the company's ADFS. */
export const singleSignOn: Subject = {
  anybody: { 'POST v1/token/sso/adfs': exchangeCode },
  applications: {
    [`GET ${loginModule.ssoGenerateToken}`]: generateToken,
    [`POST ${loginModule.ssoValidateToken}`]: validateToken,
    [`GET ${loginModule.mobileAuthorize}`]: tokensForPhone,
  },
};
