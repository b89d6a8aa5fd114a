/*
 * Checks whom the server takes a signed request to come from. `ask` signs a request for the
 * learner's menu, with single parts of the signature changed, but sends the same plain GET each
 * time, so a change shows whether the server verifies that part. The last test calls `callerOf`
 * directly to see the tenant and account it finds.
 */
import { answer } from '#demo-server/answer';
import { callerOf } from '#demo-server/callers';
import { demoPassword, demoPin } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { environment } from '#protocol/environment';
import { signature, type SignedRequest } from '#protocol/signing/signature';
import { common } from '#protocol/tenant-settings/paths';

const address = `http://127.0.0.1/api/${common.userModule}`;
const now = () => Math.floor(Date.now() / 1000);

/** The status for a request of the learner's menu, and how long that menu is. */
function ask(changes: Partial<SignedRequest>, url = address) {
  const world = newWorld();
  const { txtAPPID, txtAPPKEY } = world.tenants[0]?.settings ?? {};
  const signed = signature({
    userCode: 'learner',
    secret: demoPassword,
    domainID: 20184,
    apiId: String(txtAPPID),
    apiSecretKey: String(txtAPPKEY),
    method: 'GET',
    address,
    seconds: now(),
    ...changes,
  });
  const headers = { authorization: `amx ${signed}` };
  const { status, body } = answer(world, { method: 'GET', url, headers, body: '' });
  // True or false tells a full menu from an empty one; a number is the status of a refusal.
  return status === 200 ? (body as unknown[]).length > 0 : status;
}

// The name without a secret gets 403 and not 401: the account is found, but only with the rights
// of course windows. Times may be off by 300 seconds. The one to come is 310 ahead, since the
// table is made before the tests run and the lead shrinks meanwhile.
it.each([
  ['the password', {}, true],
  ['the single-sign-on key', { secret: newWorld().tenants[0]?.accounts[0]?.ssoKey ?? '' }, true],
  ['nobody’s name', { userCode: '', secret: '' }, false],
  ['the build’s credentials', { ...environment }, true],
  ['another password', { secret: 'x' }, 401],
  ['a name without its secret, as course windows do', { secret: '' }, 403],
  ['an unknown name', { userCode: 'x' }, 401],
  ['another key', { apiSecretKey: 'x' }, 401],
  ['another tenant’s id', { domainID: 20187 }, 401],
  ['another method', { method: 'POST' }, 401],
  ['another address', { address: `${address}?DomainID=1` }, 401],
  ['another body', { body: { a: 1 } }, 401],
  ['an old time', { seconds: now() - 301 }, 401],
  ['a time to come', { seconds: now() + 310 }, 401],
])('takes a request signed with %s', (_, changes, outcome) => {
  expect(ask(changes)).toBe(outcome);
});

it('finds a user at the tenant he visits while his client still signs as the build', () => {
  const world = newWorld();
  // This host belongs to the second tenant, while the signature carries the build's credentials.
  const url = 'http://127.0.0.2/api/v1/any';
  const request = { method: 'GET', url, body: '' };
  const user = { userCode: 'learner', secret: demoPin };
  const signed = signature({ ...environment, ...user, ...request, address: url, seconds: now() });
  const { tenant, account } = callerOf(world, {
    ...request,
    headers: { authorization: `amx ${signed}` },
  });
  expect([tenant.domainID, account]).toEqual([20187, world.tenants[1]?.accounts[0]]);
});
