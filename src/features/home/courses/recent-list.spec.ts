/*
 * Opens the home page on a test phone and checks when its lists are loaded again: after stored
 * progress has been sent, and after a course turned out to be gone.
 */
import { publishedOf } from '#demo-server/subjects/courses/published';
import { PhoneOutbox } from '#data/courses/on-phone/phone-outbox';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

it('asks anew once the server knows what was learned without a network', async () => {
  const device = new TestPhone();
  const client = new TestClient({ user: 'learner', device });
  await client.open('/b2b/index');
  const asked = (path: string) => client.requests.filter(({ url }) => url.includes(path)).length;
  const send = async () => {
    // Forgets earlier requests, so that the counts cover only what this sending causes.
    client.requests.length = 0;
    await client.get(PhoneOutbox).send();
    await client.settle();
    return ['courses/RecentAssigned', 'Report/Performance'].map(asked);
  };
  // With nothing to send, nothing is asked anew.
  expect(await send()).toEqual([0, 0]);

  const userID = client.tenant.accounts[0]?.person.id;
  const attempt = { courseID: 101, userID, LessonStatus: 'completed', IsSyn: '0' };
  const row = { ...attempt, cmiID: 1, communicationID: 1 };
  // Now one attempt waits on the phone, and sending it has to cause one new request of each kind.
  device.disk.write('data/scormTable.json', JSON.stringify([row]));
  expect(await send()).toEqual([1, 1]);
});

it('lists a course no more that a phone couldn’t open', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/index');
  // The course goes only after the page has opened, so its row is still there to click. The failed
  // search raises `misses` in `RecentPlaces`, which makes the list load again.
  publishedOf(client.tenant).courses.delete(101);
  await client.click('Securing loads on trucks');
  expect(client.text()).toContain('This course isn’t open to you');
  expect(client.text()).not.toContain('Securing loads on trucks');
});
