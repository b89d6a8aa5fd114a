/*
 * Checks the relay that passes calls on to a tenant's authentication service. The helpers build
 * the signed request as the client does and unwrap the sentence from the answer, which is JSON
 * inside XML inside JSON. One group of tests looks at what the service says, the other makes sure
 * that no address gets through except the permitted ones.
 */
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import type { TenantKind, World } from '#demo-server/world';
import { BOM } from '#protocol/fittings/paths';
import { queryText } from '#protocol/query-text';
import { signedCalls } from '#testing/signed-calls';

/**
 * The number in the path names the tenant whose service this is. An address must equal this base
 * plus an operation, character for character.
 */
const service = 'http://localhost/outside/20189/authentication';

function relay(
  world: World,
  serviceURL: string,
  values: Record<string, string>,
  tenant: TenantKind = 'external',
) {
  // Turns { strUserName: 'learner' } into [{ ParamName: 'strUserName', ParamValue: 'learner' }],
  // the form that the relay turns back into fields.
  const param = Object.entries(values).map(([ParamName, ParamValue]) => ({
    ParamName,
    ParamValue,
  }));
  const path = queryText(BOM.AddCart, { param: JSON.stringify(param), serviceURL });
  return signedCalls(world, tenant)('GET', path);
}

/** The sentence inside the service's XML. */
function sentence(world: World, operation: string, values: Record<string, string>): string {
  const { body } = relay(world, service + operation, values);
  const xml = new DOMParser().parseFromString((body as { Content: string }).Content, 'text/xml');
  const text = xml.querySelector('string')?.textContent ?? '';
  return (JSON.parse(text) as { strAlertMessage: string }).strAlertMessage;
}

// The second password holds a quote, an ampersand and an angle bracket, which have to pass through
// JSON, the query and the form without breaking any of them.
it.each([
  ['learner', demoPassword, 'Logged In Successfully'],
  ['learner', `"&<${demoPassword}`, 'Please enter Correct Password.'],
  ['nobody', demoPassword, 'User Does not Exist. Please check your login details.'],
  ['locked', demoPassword, 'You are Locked at Login. Contact Your Reporting Authority.'],
  ['gone', demoPassword, 'User is Deactivated. Contact Your Reporting Authority.'],
])('hands on the name %s and the password %s: %s', (strUserName, strPassword, expected) => {
  const told = sentence(newWorld(), '/LoginAuthentication', { strUserName, strPassword });
  expect(told).toBe(expected);
});

it('changes the password of the outside service', () => {
  // All three changes share one world. The last fails with the old password, which shows that the
  // one before it was really stored.
  const world = newWorld();
  const change = (strOldPassword: string, strNewPassword: string) =>
    sentence(world, '/ChangePassword', {
      strUserCode: 'learner',
      strOldPassword,
      strNewPassword,
      strConfirmPassword: strNewPassword,
    });
  expect(change(demoPassword, demoPassword)).toBe('New Password and Old Password can not be same.');
  expect(change(demoPassword, 'New 2&3')).toBe('Password has been changed successfully.');
  expect(change(demoPassword, 'Other')).toBe('Please enter Correct Password.');
});

// The rows include a host that only begins like the right one, a path that climbs out of an
// allowed operation, and the bare service without an operation. The relay compares whole texts and
// doesn't resolve such paths, so none of them matches.
it.each([
  ['https://elsewhere.example/LoginAuthentication', 'external'],
  [`${service}.elsewhere.example/LoginAuthentication`, 'external'],
  [`${service}/LoginAuthentication/../../adfs/discovery/keys`, 'external'],
  [service, 'external'],
  [`${service}/LoginAuthentication`, 'b2b'],
  ['-/LoginAuthentication', 'b2b'],
  ['http://127.0.0.6/outside/shop/AddToCart', 'calculator'], // only for signed-in users
] as const)('calls no other address: %s at %s', (address, tenant) => {
  expect(relay(newWorld(), address, {}, tenant).status).toBeGreaterThan(400);
});
