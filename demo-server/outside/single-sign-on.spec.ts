/*
 * Tests a sign-on through the company's ADFS, from the sign-in form to the tokens that the service
 * hands out. signIn posts the form and gives the address that follows, codeOf takes the code from
 * it, exchange brings the code to the service, and claimsOf verifies the token's signature before
 * it reads the claims. Codes and tokens live in a world, so the steps of one test must share the
 * same world.
 */
import { createPublicKey, type JsonWebKey, verify } from 'node:crypto';
import { answer } from '#demo-server/answer';
import { answerPage } from '#demo-server/answer-page';
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import type { World } from '#demo-server/world';
import { loginModule } from '#protocol/sign-in/paths';
import { credentials } from '#protocol/signing/signature';
import { tenantOf } from '#testing/signed-calls';

const origin = 'http://127.0.0.4:8100';
const adfs = 'http://localhost:8100/outside/20189/adfs';
/**
 * Goes out both with the form and with the exchange, so the two agree unless a test overrides one
 * of them.
 */
const client = { client_id: 'demo-client-of-northline', redirect_uri: `${origin}/home` };
const person = { name: 'learner', password: demoPassword };

/** Fills in the company's sign-in form; gives the address that follows, or the refused page. */
function signIn(world: World, asked: object = {}, form: Record<string, string> = person) {
  // asked comes last, so a test can replace the client's fields. The ampersand in the state shows
  // whether it is encoded on its way back.
  const query = new URLSearchParams({ ...client, state: 'a&b', ...asked });
  const url = `${adfs}/oauth2/authorize?${query.toString()}`;
  const body = new URLSearchParams(form).toString();
  const reply = answerPage(world, { method: 'POST', url, headers: {}, body });
  const location = reply?.headers?.['location'];
  return location ? new URL(location) : reply?.text;
}

function codeOf(world: World): string {
  const address = signIn(world);
  // Gives an empty string if the form was refused or the address carries no code.
  return address instanceof URL ? (address.searchParams.get('code') ?? '') : '';
}

/** What the service answers to the client that brings a code. */
function exchange(world: World, code: string, changes: object = {}): unknown {
  // changes come last, so they replace fields of the same name or add others, such as deviceID.
  const form = { grant_type: 'authorization_code', ...client, code, ...changes };
  const body = new URLSearchParams(form).toString();
  const url = `${origin}/api/v1/token/sso/adfs`;
  return answer(world, { method: 'POST', url, headers: {}, body }).body;
}

function claimsOf(reply: unknown): Record<string, unknown> {
  const { access_token: token } = JSON.parse(String(reply)) as { access_token: string };
  const [head = '', claims = '', signature = ''] = token.split('.');
  const url = `${adfs}/discovery/keys`;
  // The keys are read in a new world, yet must fit a token from another one: the check relies on a
  // signing key that worlds share.
  const published = answerPage(newWorld(), { method: 'GET', url, headers: {}, body: '' });
  const { keys } = JSON.parse(published?.text ?? '') as { keys: [JsonWebKey] };
  const key = createPublicKey({ key: keys[0], format: 'jwk' });
  // The signature covers the first two parts as they were sent, still encoded and with the dot
  // between them.
  const signed = Buffer.from(`${head}.${claims}`);
  expect(verify('sha256', signed, key, Buffer.from(signature, 'base64url'))).toBe(true);
  return JSON.parse(Buffer.from(claims, 'base64url').toString()) as Record<string, unknown>;
}

it('leads back with a code and the state, and gives a signed token for it once', () => {
  const world = newWorld();
  const address = signIn(world);
  expect(address).toMatchObject({ origin, pathname: '/home' });
  const query = (address as URL).searchParams;
  expect(query.get('state')).toBe('a&b');

  const code = query.get('code') ?? '';
  const claims = claimsOf(exchange(world, code));
  expect(claims).toMatchObject({
    iss: adfs,
    aud: client.client_id,
    email: 'ana.lindqvist@northline.example',
  });
  // exp counts in seconds and Date.now() in milliseconds, hence the division.
  expect(Number(claims['exp'])).toBeGreaterThan(Date.now() / 1000);
  // The first exchange has used the code up.
  expect(exchange(world, code)).toBe('');
});

it.each([
  ['another client', { client_id: 'x' }],
  ['another address', { redirect_uri: 'https://elsewhere.example/home' }],
])('shows %s no form that could leave a code there', (_, asked) => {
  expect(signIn(newWorld(), asked)).toContain('known here');
});

it('takes no code from a client that it wasn’t made for', () => {
  const world = newWorld();
  // The client_id stays the same; only the redirect address differs from the one for which the
  // code was made.
  expect(exchange(world, codeOf(world), { redirect_uri: `${origin}/other` })).toBe('');
});

it('asks the tenant’s own ADFS, whatever address the request names', () => {
  const world = newWorld();
  // The exchange doesn't pass this field on, and iss shows which ADFS has issued the token.
  const adfsTokenUri = 'http://localhost:8100/outside/20184/adfs/oauth2/token';
  const claims = claimsOf(exchange(world, codeOf(world), { adfsTokenUri }));
  expect(claims['iss']).toBe(adfs);
});

it('tells the client why nobody signed in', () => {
  const address = signIn(newWorld(), {}, { cancel: 'yes' });
  expect(String(address)).toBe(
    `${origin}/home?error=access_denied&error_description=The+sign-in+was+cancelled.&state=a%26b`,
  );
  expect(signIn(newWorld(), {}, { ...person, password: 'x' })).toContain('Incorrect');
});

it('hands a phone, once, the tokens that were exchanged for it', () => {
  const world = newWorld();
  const { txtAPPID, txtAPPKEY } = tenantOf(world, 'external').settings;
  const authorization = credentials(String(txtAPPID), String(txtAPPKEY));
  const ask = (method: string, path: string, body: unknown = '') =>
    answer(world, { method, url: `${origin}/api/${path}`, headers: { authorization }, body }).body;
  const wait = () => ask('GET', `${loginModule.mobileAuthorize}?DeviceID=7`);

  expect(wait()).toBe('');
  const tokens = exchange(world, codeOf(world), { deviceID: '7' });
  // The calls run in the array's order: the first takes the tokens away, so the second finds none.
  expect([wait(), wait()]).toEqual([tokens, '']);

  const tokenString = ask('GET', loginModule.ssoGenerateToken);
  const check = () =>
    ask('POST', loginModule.ssoValidateToken, { tokenString, userCode: 'learner' });
  // The first check uses the token up, so the same request then fails.
  expect([check(), check()]).toEqual([true, false]);
});
