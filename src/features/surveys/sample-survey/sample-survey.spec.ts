/*
 * Walks through the sample survey and the mood meter as a learner, by clicking links and then
 * checking the text, the address and the breadcrumb trail.
 */
import { BreadcrumbService } from '#core/breadcrumb.service';
import { TestClient } from '#testing/test-client';

it('leads from the surveys to a sample, whose range never turns around', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/survey');
  for (const link of ['Show the surveys', 'Sample survey', 'Show the questions'])
    await client.click(link);
  expect(location.pathname).toBe('/b2b/survey/surveylist/surveydetails/surveyquestions');
  const trail = client.element().querySelector('nz-breadcrumb')?.textContent;
  // The s flag lets the dots also match line breaks between the entries.
  expect(trail).toMatch(/All surveys.*Sample survey.*Questions/s);
  expect(client.text()).toContain('From 2 to 5');
  const start = client.element().querySelector('[type=range]') as HTMLInputElement;
  // The range ends at 5, so the start becomes min(8, 5) = 5, and that 5 is written back over the 8
  // in the field.
  await client.fill(start, '8');
  expect(client.text()).toContain('From 5 to 5');
  expect(start.value).toBe('5');
});

it('begins a trail at the mood meter, unless that stands inside another page', async () => {
  const client = new TestClient({ user: 'learner' });
  const trail = client.get(BreadcrumbService);
  await client.open('/b2b/employeeengagement');
  expect(client.text()).toContain('How are you today?');
  // The embedded meter never calls enterMoodMeter, so no module has been set yet.
  expect(trail.module()).toBeNull();
  await client.click('Write it down');
  expect(location.pathname).toBe('/b2b/moodometer/survey');
  expect(trail.module()?.label).toBe('Mood meter');
  expect(trail.breadcrumbs).toEqual([]);
});
