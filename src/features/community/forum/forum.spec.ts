/*
 * Walks through the forum in the test client by its links, as a signed-in learner, and then uses
 * the form for a new post. The last test opens that form without a user and expects the login
 * page.
 */
import { Router } from '@angular/router';
import { TestClient } from '#testing/test-client';

it('leads from the topics to a new post, which nobody can send yet', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/forum');
  const { url: start } = client.get(Router);
  const addresses = [start];
  for (const link of ['Courses in the forum', 'Course in the forum', 'Posts on the course']) {
    await client.click(link);
    addresses.push(client.get(Router).url);
  }
  await client.click('New post');
  expect([...addresses, client.get(Router).url]).toEqual([
    '/forum',
    '/forum/forumcourses',
    '/forum/coursedetails',
    '/forum/coursepost',
    '/forum/newpost',
  ]);

  await client.type('Subject', 'Cranes');
  // Counted after typing, so that only requests caused by the buttons could change the number.
  const before = client.requests.length;
  for (const button of document.querySelectorAll<HTMLElement>('.forum_post .buttons button')) {
    button.click();
  }
  await client.settle();
  expect(client.requests).toHaveLength(before);
  expect(document.querySelector<HTMLInputElement>('#subject')?.value).toBe('');

  // The event of the Enter key. If it isn't stopped, the browser reloads the page and the text is
  // lost.
  const enter = new Event('submit', { cancelable: true });
  document.querySelector('.forum_post')?.dispatchEvent(enter);
  // This also fails if the form isn't found, as an event that was never dispatched keeps
  // defaultPrevented false.
  expect(enter.defaultPrevented).toBe(true);
});

it('asks visitors to sign in', async () => {
  const client = new TestClient();
  await client.open('/forum/newpost');
  expect(client.get(Router).url).toContain('/login');
});
