/*
 * Opens the badge pages in a test client and checks that their links lead on without sending a
 * typed comment, and that the congratulation stays hidden.
 */
import { Router } from '@angular/router';
import { TestClient } from '#testing/test-client';

const heading = () => document.querySelector('main h1')?.textContent;

it('leads through the pages about badges and back to the first one, and keeps no comment', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/recommendation');
  // Each link has the same text as the heading of the page it opens, so one text serves for the
  // click and the check.
  for (const link of ['Badges of the team', 'Badge library', 'Badge details']) {
    await client.click(link);
    expect(heading()).toBe(link);
    expect(document.querySelectorAll('.breadcrumb1 a')).toHaveLength(1);
  }
  await client.fill('textarea', 'Well done');
  // Counted just before leaving the page, so that only requests from that click on are searched.
  const before = client.requests.length;
  await client.click('Feedback on a badge');
  const sent = client.requests.slice(before).map(({ body }) => JSON.stringify(body));
  expect(sent.join()).not.toContain('Well done');

  document.querySelector<HTMLElement>('.breadcrumb1 a')?.click();
  await client.settle();
  expect(client.get(Router).url).toBe('/b2b/recommendation');
});

it('shows no congratulation on the page of the badges', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/badges');
  // A missing element gives undefined, so this also fails if the popup isn't rendered at all.
  expect(document.querySelector<HTMLElement>('.badges_body')?.hidden).toBe(true);
  expect(client.requests.some(({ url }) => url.includes('NewBadges'))).toBe(false);
});
