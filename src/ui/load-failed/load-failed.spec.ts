import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { TestClient } from '#testing/test-client';

it.each([
  [500, 'This could not be loaded', true],
  [504, 'The server did not answer', true],
  [401, 'You are no longer signed in', true],
  [403, 'You have no access to this', false],
  [404, 'This can’t be found', false],
])('says what a %s means: "%s", with another try if that may help', async (status, text, helps) => {
  const client = new TestClient({ user: 'admin' });
  const path = classroomTrainingModuleKeys.categoryListDetails;
  client.world.faults.push({ path, times: 1, status, delay: 0 });
  await client.openEntry('classroomtraining/categories');
  expect(client.text()).toContain(text);
  expect(client.text().includes('Try again')).toBe(helps);
  expect(client.text().includes('did not answer')).toBe(status === 504);
});
