import { TestBed } from '@angular/core/testing';
import { AlertService } from '#core/alert.service';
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

it('lets nobody wait who has just downloaded a file', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/index');
  dispatchEvent(new Event('beforeunload')); // as if the page was left
  void client.open('/logout');
  await vi.waitUntil(() => client.text().includes('Sign in'), 5000);
});

it('still tells at the portal, which loads anew, what was told on the way out', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'learner' });
  await client.open('/b2c/index');
  client.get(AlertService).success('PASSWORD_CHANGED', true);
  await client.open('/logout');
  expect(client.left).toEqual(['/b2chome']);
  const kept = Object.fromEntries(Object.entries<string>(sessionStorage));
  TestBed.resetTestingModule();

  const next = new TestClient({ tenant: 'b2c' });
  Object.assign(sessionStorage, kept);
  await next.open('/b2chome');
  expect(next.text()).toContain('The password was changed');
  await next.open('/b2cinvestorregistration');
  expect(next.text()).not.toContain('The password was changed');
});
