/*
 * Checks that what a course package tells at the very end still arrives, however its page is left.
 * The tests play the package themselves by calling the API object that the page puts on the
 * window. They then leave the page or end the session, and look for the outcome in the list, on
 * the demo server or in the message to the learner.
 */
import { Router } from '@angular/router';
import { EncryptedStorage } from '#core/encrypted-storage';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { enAppSession } from '#protocol/session-keys';
import { courseAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

it('tells the list of a course that ends because its page is left', async () => {
  const client = new TestClient({ user: 'learner' });
  const address = courseAddress(client, 11, 101);
  await client.open(address);
  await client.click('Start the course');
  window.API?.LMSSetValue('cmi.core.lesson_status', 'completed');

  // Cutting the address off at “/details” leaves that of the list, so the page is left without a
  // click on “Done”.
  await client.open(address.replace(/\/details.*/, ''));
  await client.settle();

  const rows = [...document.querySelectorAll('app-learner-list a')];
  const row = rows.find(({ textContent }) => textContent.includes('Securing loads'));
  expect(row?.textContent).toContain('Completed');
});

it.each(['Done', 'another page', 'a page whose code is missing'])(
  'hears what a package tells only when it is about to be left, by “%s”',
  async (way) => {
    const client = new TestClient({ user: 'learner' });
    const address = courseAddress(client, 11, 101);
    await client.open(address);
    await client.click('Start the course');
    const frame = document.querySelector<HTMLIFrameElement>('app-course-stage iframe');
    const complete = () => window.API?.LMSSetValue('cmi.core.lesson_status', 'completed');
    // The package speaks only in the beforeunload event of its own frame, so a page that stopped
    // listening before it unloads the frame would miss the status.
    frame?.contentWindow?.addEventListener('beforeunload', complete);

    const router = client.get(Router);
    const loadComponent = () => Promise.reject(new Error('Its code is missing'));
    // The router takes the first route that matches, so the broken one goes before all others,
    // where no wildcard can catch its address.
    router.resetConfig([{ path: 'missing', loadComponent }, ...router.config]);
    if (way === 'Done') await client.click(way);
    else if (way === 'another page') await client.open(address.replace(/\/details.*/, ''));
    else await router.navigateByUrl('/missing').catch(() => undefined);
    await client.settle();

    expect(frame?.isConnected).toBe(false); // its package takes itself for closed
    // The three ways end on different pages, so the test asks the demo server for the attempts and
    // not the screen.
    const statuses = [...attemptsOf(client.tenant).values()].map(({ status }) => status);
    expect(statuses).toContain('Completed');
  },
);

it.each(['a new password', 'a sign-out in another tab'])(
  'says that progress is kept after %s',
  async (why) => {
    const client = new TestClient({ user: 'learner' });
    await client.open(courseAddress(client, 11, 101));
    await client.click('Start the course');
    window.API?.LMSSetValue('cmi.core.lesson_location', '4');
    // The session ends in one of two ways: the service answers 401 to each call for progress, or
    // the flag in storage says that nobody is signed in. The location set above is the progress
    // that must be kept.
    if (why === 'a new password') {
      client.world.faults.push({ path: 'v1/Scorm', times: 99, status: 401, delay: 0 });
    } else client.get(EncryptedStorage).set(enAppSession.hasLoggedIn, false);
    await client.click('Done');
    await client.settle();
    expect(client.text()).toContain('You are no longer signed in');
    expect(client.text()).toContain('Your progress is safe on this device');
  },
);
