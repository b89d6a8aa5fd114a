/*
 * One admin submits the compliance form three times here: with a blank, with an unknown code and
 * with a course's full name. Between them the test goes back and checks which fields were kept.
 */
import { AdminCourse } from '#protocol/course-admin/paths';
import { TestClient } from '#testing/test-client';

it('reports on the course with a code, and then forgets the code but not the choice', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('reports/elearn/compliance');
  const asked = () =>
    client.requests
      .filter(({ url }) => url.includes(AdminCourse.getCoursecompliancereport))
      .map(({ url }) => url.split('?')[1]);
  const { domainID } = client.tenant;
  // The field is looked up at each call, so the check after going back reads the one on the page
  // at that time.
  const code = () => client.element().querySelector<HTMLInputElement>('#module-code');

  await client.type('Name or code of the course', ' ');
  await client.click('View Report');
  expect(client.text()).toContain('Choose a course, or enter its code.');
  // A lone space counts as no entry, so no request may have been sent.
  expect(asked()).toEqual([]);

  const [first] = client.element().querySelectorAll<HTMLOptionElement>('datalist option');
  expect(first?.text).toBeTruthy();
  await client.type('Name or code of the course', 'no such');
  await client.click('View Report');
  // A text that matches no course is sent unchanged as the code, with its space written as `%20`.
  expect(asked()).toEqual([`DomainID=${domainID}&ModuleCode=no%20such&OnlyMandatory=YES`]);
  expect(client.text()).toContain('Nothing to report on this course');

  await client.click('Back');
  expect(code()?.value).toBe('');
  expect(client.text()).not.toContain('Choose a course, or enter its code.');
  await client.choose('mandatory', 'All courses');
  // The option's text is the course's name and its value the code. Typed in capitals, the name
  // must still lead to that code.
  await client.type('Name or code of the course', first?.text.toUpperCase() ?? '');
  await client.click('View Report');
  expect(client.text()).toContain(`Course ${first?.value ?? ''}, mandatory or not`);
  expect(client.text()).toContain('Ana Lindqvist learner');
  await client.click('Back');
  expect(client.element().querySelector<HTMLSelectElement>('#mandatory')?.value).toBe('NO');
});
