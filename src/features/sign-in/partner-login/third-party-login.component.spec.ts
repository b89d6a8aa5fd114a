import { TestClient } from '#testing/test-client';

it('shows the sign-in under the logo of a known partner, and nothing for others', async () => {
  const client = new TestClient({ tenant: 'b2c' });
  await client.open('/b2cthirdpartylogin/northline');
  expect(client.text()).toContain('Sign in to your courses');
  expect(client.element().innerHTML).toContain('/assets/20189/logo.svg');

  await client.open('/b2cthirdpartylogin/nobody');
  expect(client.text()).toContain('This page does not exist');
});
