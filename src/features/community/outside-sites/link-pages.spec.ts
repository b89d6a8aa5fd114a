/*
 * Checks that the pages for outside sites open their address by themselves on arrival and keep a
 * link to it. In a browser, window.open is replaced by a spy; on a phone, a test device records
 * the addresses instead.
 */
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow } from '#testing/test-phone';

it.each([
  ['multiplayergame', '/outside/game'],
  ['workplace', '/outside/community'],
])('opens the site of %s, and links to it in case the browser refuses', async (page, path) => {
  // Browsers return null when they block a window, so the link must still be there afterwards.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const client = new TestClient({ user: 'learner' });

  await client.open(`/b2b/${page}`);

  const address = location.origin + path;
  expect(open).toHaveBeenCalledExactlyOnceWith(address, '_blank', 'noopener');
  expect(document.querySelector('main a.ant-btn')?.getAttribute('href')).toBe(address);
});

it('opens it above the app on a phone, and again by the link', async () => {
  const device = new PhoneWithWindow();
  const client = new TestClient({ user: 'learner', device, stored: { SplashShowed: 'x' } });
  await client.open('/b2b/workplace');
  const address = `${location.origin}/outside/community`;
  expect(device.opened).toEqual([address]);

  await client.click('Open the site');

  expect(device.opened).toEqual([address, address]);
});
