import { TestClient } from '#testing/test-client';

it('hides the trail of a module from the pages of others', async () => {
  const client = new TestClient({ user: 'learner' });
  const trail = () => client.element().querySelector('.breadcrumb1')?.textContent ?? '';
  await client.open('/b2b/elearn');
  expect(trail()).toContain('Courses');
  await client.open('/b2b/nowhere');
  expect(trail()).toBe('');
  await client.open('/b2b/elearn');
  expect(trail()).toContain('Courses');
});
