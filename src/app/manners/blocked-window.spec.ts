/*
 * Presses buttons that open a window while `window.open` gives back null, and expects the page to
 * say that the browser has blocked it. Each case pairs an address with the way to its button: the
 * user, the tenant and the steps that make the button ready.
 */
import { TestClient } from '#testing/test-client';

interface Way {
  readonly button: string;
  readonly user?: string;
  readonly tenant?: 'calculator';
  /** What has to be done before the button can be pressed. */
  readonly before?: (client: TestClient) => Promise<void>;
}

it.each<[address: string, Way]>([
  ['admin/subpagelist/1/assess/importquestions', { button: 'Download the template' }],
  [
    'admin/subpagelist/1/feedbackimport',
    {
      button: 'Download the template',
      before: async (client) => {
        await client.choose('module', 'Elearn');
        await client.choose('object', 'Securing loads');
      },
    },
  ],
  [
    'b2b/bomcalwishlist',
    {
      button: 'Download',
      user: 'dealer',
      tenant: 'calculator',
      before: (client) => {
        client.element().querySelector<HTMLElement>('section > input')?.click();
        return client.settle();
      },
    },
  ],
  [
    'b2b/accomplishments',
    { button: 'Print all', user: 'learner', before: (client) => client.click('Certificates') },
  ],
])('%s says so when the browser blocks a window', async (address, way) => {
  const { before, button, tenant, user = 'admin' } = way;
  const client = new TestClient({ user, tenant });
  // A blocked window is reported by `window.open` as null and not as an exception, so this stands
  // in for the browser's blocker.
  vi.spyOn(window, 'open').mockReturnValue(null);
  await client.open(`/${address}`);
  await before?.(client);
  await client.click(button);
  // Polled, because the message may appear only after the click has settled.
  await expect.poll(() => client.text()).toContain('Your browser has blocked the window.');
});
