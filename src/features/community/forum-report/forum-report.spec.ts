/*
 * Drives the forum report page in the test client as an admin, ticking modules and the items in
 * their lists. It checks that a choice outlives the removal of its module's list, and that no
 * search can be started.
 */
import { TestClient } from '#testing/test-client';

it('keeps what was picked of a module that is taken back, and has no report to show', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('reports/forum');
  const ticks = () => client.element().querySelectorAll('app-tick-list li :checked').length;
  const lists = () => client.element().querySelectorAll('app-module-picker section').length;
  await client.tick('Courses');
  await client.tick('Assessments');
  expect(lists()).toBe(2);
  const items = client.element().querySelectorAll<HTMLElement>('app-tick-list li input');
  items[0]?.click();
  items[1]?.click();
  await client.settle();
  const picked = ticks();
  // A count above zero matters here, as the comparison at the end would also hold for 0 and 0.
  expect(picked).toBeGreaterThan(0);
  await client.tick('Courses');
  expect(lists()).toBe(1);
  await client.tick('Courses');
  expect(ticks()).toBe(picked);

  const search = [...client.element().querySelectorAll('button')].find(
    ({ textContent }) => textContent.trim() === 'Search',
  );
  expect(search?.disabled).toBe(true);
  expect(client.text()).toContain('There is no forum report to show yet.');
});
