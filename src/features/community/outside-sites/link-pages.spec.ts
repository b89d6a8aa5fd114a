import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

it.each([
  ['multiplayergame', '/outside/game'],
  ['workplace', '/outside/community'],
])('opens the site of %s, and links to it in case the browser refuses', async (page, path) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  const client = new TestClient({ user: 'learner' });

  await client.open(`/b2b/${page}`);

  const address = location.origin + path;
  expect(open).toHaveBeenCalledExactlyOnceWith(address, '_blank', 'noopener');
  expect(document.querySelector('main a.ant-btn')?.getAttribute('href')).toBe(address);
});

it('opens it outside of the app on a phone', async () => {
  const device = new TestPhone();
  const openOutside = vi.spyOn(device, 'openOutside').mockResolvedValue();
  const client = new TestClient({ user: 'learner', device, stored: { SplashShowed: 'x' } });
  await client.open('/b2b/workplace');
  expect(openOutside).toHaveBeenCalledExactlyOnceWith(`${location.origin}/outside/community`);
});
