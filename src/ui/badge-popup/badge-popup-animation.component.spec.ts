/*
 * Checks how the badge popup goes away again: after a failed request, by Escape, and by its own
 * five-second timer. The tests show the component through TestClient and call showBadgeAnimation()
 * themselves, then look at the overlay in the document and at the requests that were sent.
 */
import { TestClient } from '#testing/test-client';
import { BadgePopupAnimationComponent } from './badge-popup-animation.component';

const overlay = () => document.querySelector<HTMLElement>('.badges_body');

it('lets the page scroll again when the badges can’t be had, and says nothing of them', async () => {
  const client = new TestClient({ user: 'learner' });
  const popup = await client.show(BadgePopupAnimationComponent);
  // The fault holds for one request, so the GET fails and the method ends before the overlay shows
  // or the timer starts.
  client.world.faults.push({ path: 'v1/Badge/NewBadges', times: 1, status: 500, delay: 0 });
  document.body.classList.add('remove_scroll');

  await popup.showBadgeAnimation();

  expect(document.body.classList).not.toContain('remove_scroll');
  expect(overlay()?.hidden).toBe(true);
});

it('goes by Escape, and the server hears of it all the same', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const client = new TestClient({ user: 'learner' });
  const popup = await client.show(BadgePopupAnimationComponent);
  await popup.showBadgeAnimation();
  await expect.poll(() => overlay()?.hidden).toBe(false);

  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  await expect.poll(() => overlay()?.hidden).toBe(true);
  // Hiding doesn't cancel the timer, so the POST is still sent when the five seconds are over.
  await vi.advanceTimersByTimeAsync(5000);
  expect(client.requests.at(-1)?.url).toContain('Action=POST');
});

it('congratulates each time it is asked to, also without a badge', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const client = new TestClient({ user: 'lower' });
  const popup = await client.show(BadgePopupAnimationComponent);

  // Two calls at once each make their own GET and set their own timer, hence two POSTs below.
  await Promise.all([popup.showBadgeAnimation(), popup.showBadgeAnimation()]);
  await expect.poll(() => overlay()?.hidden).toBe(false);
  await vi.advanceTimersByTimeAsync(5000);
  await client.settle();

  expect(overlay()?.hidden).toBe(true);
  const asked = client.requests.flatMap(({ url }) => /Action=(\w+)/.exec(url)?.[1] ?? []);
  expect(asked).toEqual(['GET', 'GET', 'POST', 'POST']);
});
