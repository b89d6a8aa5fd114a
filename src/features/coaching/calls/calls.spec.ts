/*
 * Plays a refused call, a successful retry and a lost connection against a fake live service,
 * which is set on the global object and removed after each test.
 */
import type { LiveConnection, LiveEvents, LiveService } from '#protocol/coaching/live';
import { TestClient } from '#testing/test-client';

const page = globalThis as { videoSession?: Pick<LiveService, 'createSession'> };

afterEach(() => delete page.videoSession);

it('says when a call doesn’t come about or ends, and tries again', async () => {
  const client = new TestClient({ tenant: 'coaching', user: 'learner' });
  const keys: string[] = [];
  let isOpen = false;
  // Does nothing until the page registers its handler, which the test then calls to cut the
  // connection.
  let lose: (event: LiveEvents['sessionDisconnected']) => void = () => undefined;
  const session: Pick<LiveConnection, 'connect' | 'disconnect' | 'on'> = {
    on: (name, handler) => {
      if (name === 'sessionDisconnected') lose = handler as typeof lose;
    },
    // Calling done with an error refuses the connection; calling it with undefined accepts it.
    connect: (_, done) => done(isOpen ? undefined : { name: 'Refused', message: 'Too old' }),
    disconnect: () => undefined,
  };
  page.videoSession = {
    createSession: (...names) => {
      keys.push(names.join());
      return session as LiveConnection;
    },
  };
  await client.open('/quenby/audiostream');
  expect(client.text()).toContain('Unable to connect.');
  await client.click('Close');
  isOpen = true;
  await client.click('Connect again');
  expect(client.text()).toContain('Nobody else is here yet');
  // The test environment has neither.
  expect(client.text()).toContain('browsers allow microphone and camera only');
  // Two equal entries show that the retry creates its session anew, with the same names.
  expect(keys).toEqual(['10000001,calls-audio', '10000001,calls-audio']);

  lose({ reason: 'networkDisconnected' });
  await client.settle();
  expect(client.text()).toContain('You are not in the call');
});
