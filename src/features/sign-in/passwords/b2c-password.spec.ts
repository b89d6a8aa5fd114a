/*
 * Plays the whole MPIN change through the page against the demo server, once for a learner and
 * once for a distributor. The same path goes through a wrong code and a bad MPIN before the good
 * ones, and ends with the stored password, the address reached and the requests sent.
 */
import { codesOf } from '#demo-server/subjects/sign-in/passwords';
import { demoPin } from '#demo-server/demo-accounts';
import { b2cuser, passwordmanagement } from '#protocol/sign-in/paths';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

async function openPage(user: string) {
  const client = new TestClient({ tenant: 'b2c', user });
  const account = accountOf(client.world, 'b2c', user);
  await client.open('/b2c/passwordmanagement');
  return { client, account };
}

it.each([
  ['learner', '/b2c/index'],
  ['distributor', '/logout'], // he must sign in again, with his numbers
])('gives %s a new MPIN for a code from his mail, and leads to %s', async (user, end) => {
  const { client, account } = await openPage(user);
  await client.click('Send me a code');
  const code = codesOf(client.tenant).get(account.person.id)?.code ?? '';
  // Picks a code that is sure to be wrong: '111111', or '222222' if the real one happens to be
  // '111111'.
  await client.type('Code from', code === '111111' ? '222222' : '111111');
  await client.click('Check the code');
  expect(client.text()).toContain('This code is wrong');
  await client.type('Code from', code);
  await client.click('Check the code');
  await client.type('MPIN of four digits', '123');
  // Breaks two rules at once: '123' is too short and differs from '1234'. Both messages must
  // appear.
  await client.type('MPIN again', '1234');
  await client.click('Change MPIN');
  expect(client.text()).toContain('Please Enter 4 digit M-PIN');
  expect(client.text()).toContain('M-PIN Does Not Match.');
  expect(account.password).toBe(demoPin);
  // The second field still contains '1234', so correcting the first is enough.
  await client.type('MPIN of four digits', '1234');
  await client.click('Change MPIN');
  expect(account.password).toBe('1234');
  expect(location.pathname).toBe(end);

  const sentTo = (path: string) => client.requests.find(({ url }) => url.endsWith(path))?.body;
  expect(sentTo(b2cuser.requestOTP)).toMatchObject({ RequestedID: account.person.Email, OTP: '' });
  expect(sentTo(passwordmanagement.changePassword)).toMatchObject({ UserCode: '' });
});
