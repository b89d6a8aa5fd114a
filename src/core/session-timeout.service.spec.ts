/*
 * Lets a signed-in learner's session run out within milliseconds and follows it through warning,
 * refusal and sign-out.
 */
import { Router } from '@angular/router';
import { TestClient } from '#testing/test-client';
import { AppSessionObject } from './app-session-object';
import { Helpers } from './helpers';

it('warns before a session ends, and ends it whatever the user does', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/profile');
  // Warns after 10 ms and ends after 400, so the dialog must show and be cancelled in between.
  Helpers.InitSession(10, 400, 'noon', null, 'Your time is up soon', 'Save what you have begun.');
  expect(window.SessionTimeoutService?.getvalidUpTo()).toBe('noon');
  await vi.waitUntil(() => client.text().includes('Save what you have begun.'));
  expect(client.get(AppSessionObject).isSignedIn()).toBe(true);
  await client.click('Cancel');
  // Cancelling leaves the second timer running, and that one leads to the sign-in page.
  await vi.waitUntil(() => client.get(Router).url.startsWith('/login'), 5000);
  expect(client.get(AppSessionObject).isSignedIn()).toBe(false);
});
