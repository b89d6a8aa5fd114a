import { toursOf } from '#demo-server/subjects/home/tours';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

const popover = () => document.querySelector('.driver-popover')?.textContent ?? '';
const settled = () => new Promise((resolve) => setTimeout(resolve, 50));

it('shows a tour once, and ends it with its page', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await settled();
  expect(popover()).toContain('Where you stand');
  await client.open('/b2b/catalogue/elearn');
  await settled();
  expect(popover()).toBe('');
  await expect
    .poll(() => toursOf(client.tenant).map(({ Stage, Status }) => [Stage, Status]))
    .toEqual([['ElernHomeTutorialUser', true]]);
});

it('ends a tour with the phone’s back button, and stays on its page', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/elearn');
  await vi.waitFor(() => expect(popover()).toContain('Where you stand'));
  document.dispatchEvent(new Event('backbutton'));
  await client.settle();
  expect(popover()).toBe('');
  expect(location.pathname).toBe('/b2b/elearn');
});
