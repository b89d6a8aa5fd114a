import { EncryptedStorage } from '#core/encrypted-storage';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { enAppSession } from '#protocol/session-keys';
import { courseAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

it('counts a file for whoever has opened it, though somebody else has signed in since', async () => {
  const opened = { closed: false, location: { replace: vi.fn() } };
  vi.spyOn(window, 'open').mockReturnValue(opened as never);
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
  await new Promise((resolve) => setTimeout(resolve, 2000));
  expect(sent()).toHaveLength(0);

  storage.set(enAppSession.UserCode, 'learner');
  await client.get(ProgressOutbox).sendLatest();
  expect(sent()).toHaveLength(1);
}, 15_000);
