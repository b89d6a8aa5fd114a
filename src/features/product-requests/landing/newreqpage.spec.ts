/*
 * Opens the page as a user without a role and as one with a role, and expects either the notice or
 * the offer.
 */
import { TestClient } from '#testing/test-client';

it.each([
  ['hcm', false],
  ['supplier', true],
])('leads %s to a form: %s', async (user, hasRole) => {
  const client = new TestClient({ user, tenant: 'calculator' });
  await client.open('/b2b/newreqpage');
  expect(client.text().includes('Begin an enquiry')).toBe(hasRole);
  expect(client.text().includes('no role')).toBe(!hasRole);
});
