/*
 * Searches the temporary users by name through the page itself, then goes back. The search text
 * holds an ampersand, which has to reach the server whole. After going back the chosen type stays,
 * while the text and the rows are gone.
 */
import { TestClient } from '#testing/test-client';

it('finds people by what was chosen, and begins anew with an empty text', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('users/tempdata');
  await client.click('Find people');
  expect(client.text()).toContain('Fill this in');
  await client.choose('type', 'Name');
  await client.type('Search text', 'Tom & S');
  await client.click('Find people');
  expect(client.text()).toContain('ARN-1007');
  expect(client.text()).not.toContain('ARN-1042');
  expect(client.element().querySelector('#userTempForm')).toBeNull();

  await client.click('Back');
  expect(client.text()).not.toContain('ARN-1007');
  expect(client.element().querySelector('#type')?.textContent).toContain('Name');
  expect(client.element().querySelector<HTMLInputElement>('#text')?.value).toBe('');
});
