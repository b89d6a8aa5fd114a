import { EncryptedStorage } from '#core/encrypted-storage';
import { TestClient } from '#testing/test-client';

it.each([
  ['b2b', 'withcoursedetails', 3],
  ['b2c', 'details', 4],
] as const)('shows a path in %s, and leads to its next step alone', async (tenant, page, count) => {
  const client = new TestClient({ user: 'learner', tenant });
  const id = client.get(EncryptedStorage).addressId(501);
  await client.open(`/${tenant}/learningpath/${page}/${id}`);
  expect(
    document.querySelector('router-outlet + * .steps')?.closest('.parent')?.querySelector('h1')
      ?.textContent,
  ).toBe('New at the terminal');
  expect(document.querySelectorAll('.m-timeline-1__item')).toHaveLength(count);
  expect(document.querySelectorAll('.steps a[href]')).toHaveLength(1);

  await client.click('1. Courses');

  expect(client.text()).toContain('Securing loads on trucks');
  const report = client.requests.find(({ url }) => url.includes('Action=LastAccessedDate'));
  expect(report?.url).toContain('ModuleName=ELEARNING&Module_ID=101');
});
