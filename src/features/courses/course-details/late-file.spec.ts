/*
 * Checks for whom and with which date the opening of a course is reported to the service. The
 * first test holds back the file and changes the user code in storage before it arrives. The
 * second moves the clock between opening the page and starting the course.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { secondText } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';
import { courseAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

it('counts a file for whoever has opened it, though somebody else has signed in since', async () => {
  const opened = { closed: false, location: { replace: vi.fn() } };
  vi.spyOn(window, 'open').mockReturnValue(opened as never);
  // The executor of the promise runs at once and puts its resolver here, so the test can let the
  // file arrive when it likes.
  let arrive: (reply: Response) => void = () => undefined;
  const file = new Promise<Response>((resolve) => (arrive = resolve));
  vi.spyOn(window, 'fetch').mockReturnValue(file);
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 3, 113));
  await client.click('Start the course');
  const storage = client.get(EncryptedStorage);
  storage.set(enAppSession.UserCode, 'manager');
  const sent = () => client.requests.filter(({ url }) => url.includes('courses/Status'));
  arrive(new Response());
  // A request that must not come can't be polled for, so the test leaves it two seconds to show
  // up.
  await new Promise((resolve) => setTimeout(resolve, 2000));
  expect(sent()).toHaveLength(0);

  storage.set(enAppSession.UserCode, 'learner');
  await client.get(ProgressOutbox).sendLatest();
  expect(sent()).toHaveLength(1);
}, 15_000);

it('dates a course by when its page was opened, not by its start', async () => {
  const client = new TestClient({ user: 'learner' });
  const today = secondText(new Date()).split(' ')[0];
  await client.open(courseAddress(client, 3, 109));
  // The clock jumps 86,400,000 ms, one day: a page opened on the 12th is started on the 13th, and
  // the report must still say the 12th.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 86_400_000 });

  await client.click('Start the course');

  const told = () => client.requests.find(({ url }) => url.includes('courses/Status'))?.body;
  await expect.poll(() => JSON.stringify(told()), { timeout: 5000 }).toContain(`:"${today} `);
});
