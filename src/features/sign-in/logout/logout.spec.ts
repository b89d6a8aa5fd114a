import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

it('turns away a phone whose protection was taken off, where the build asks for it', async () => {
  const device = new TestPhone();
  device.answers.rooted = true;
  const refusing = new TestClient({
    user: 'learner',
    device,
    build: { refusesRootedPhones: true },
  });
  await refusing.open('/logout');
  expect(refusing.text()).toContain('This phone can’t be used here');
  expect(refusing.requests.some(({ url }) => /logout/i.test(url))).toBe(false);
});

it('asks nothing of phones elsewhere', async () => {
  const device = new TestPhone();
  device.answers.rooted = true;
  const client = new TestClient({ user: 'learner', device });
  await client.open('/logout');
  expect(client.text()).toContain('Sign in');
});
