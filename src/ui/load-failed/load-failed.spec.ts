/*
 * Opens a page of the admin area while the demo server is told to fail, and checks what the user
 * reads and which way out is offered. The fault has to be pushed before the entry opens, since
 * opening it sends the requests.
 */
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { common } from '#protocol/tenant-settings/paths';
import { TestClient } from '#testing/test-client';

it.each([
  [500, 'This could not be loaded', 'Try again'],
  [504, 'The server did not answer', 'Try again'],
  [401, 'You are no longer signed in', 'Sign in'],
  [403, 'You have no access to this', undefined],
  [404, 'This can’t be found', undefined],
])('says what a %s means: "%s", and offers what may help: %s', async (status, text, offer) => {
  const client = new TestClient({ user: 'admin' });
  const path = classroomTrainingModuleKeys.categoryListDetails;
  client.world.faults.push({ path, times: 1, status, delay: 0 });
  await client.openEntry('classroomtraining/categories');
  expect(client.text()).toContain(text);
  const offered = client.element().querySelector('.instead :is(a, button)');
  // Without a link or button this is undefined, which is what the rows for 403 and 404 expect.
  expect(offered?.textContent.trim()).toBe(offer);
  // A 500 must not be explained as a missing answer.
  expect(client.text().includes('did not answer')).toBe(status === 504);
});

// Here the rights fail, not the list, and the offer stands in a `.late` line instead of an
// `.instead` block.
it('leads to the sign-in from a list whose rights the service doesn’t tell any more', async () => {
  const client = new TestClient({ user: 'admin' });
  client.world.faults.push({ path: common.getUserMenuRoles, times: 3, status: 401, delay: 0 });
  await client.openEntry('classroomtraining/categories');
  const offered = client.element().querySelector('.late :is(a, button)');
  expect(offered?.getAttribute('href')).toBe('/logout');
});
