/*
 * Drives the page for module types through `TestClient` and checks both what it shows and what
 * `purchasesOf` holds in the demo world afterwards. The first test follows one domain's ticks
 * through a change, an attempt to switch, a save and a failed load. The second lets a save overlap
 * with another tick and with a change made elsewhere.
 */
import { purchasesOf } from '#demo-server/subjects/audiences/module-types';
import { AssignModuleType } from '#protocol/tenant-settings/module-types';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

it('saves for the chosen domain what is ticked there, and offers no save before that is known', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('tenant/moduletypes');
  expect(client.text()).not.toContain('Save the module types');
  // Skips the first tenant. The later switch to `client.tenant` needs `other` to be a different
  // one.
  const [, other] = client.world.tenants;
  if (!other) throw new Error('No other domain');
  await client.choose('domain', other.host);
  const [, types] = client.element().querySelectorAll('app-assignmoduletype > section');
  const labels = [...(types?.querySelectorAll('label') ?? [])];
  labels.find((label) => label.textContent.includes('Points'))?.click();
  await client.settle();
  expect(warnsOfLoss()).toBe(true);
  // Switching with an unsaved tick asks first. After Cancel the chosen domain stays, which is why
  // the save button still names `other`.
  await client.choose('domain', client.tenant.host);
  expect(client.text()).toContain('isn’t saved');
  await client.click('Cancel');
  await client.click(`Save the module types of ${other.host}`);
  expect(client.text()).toContain('The module types were saved');
  expect(warnsOfLoss()).toBe(false);
  // `Points` is missing, so the click above took it away. The set is compared as an array, so the
  // order counts too.
  expect([...(purchasesOf(client.world).get(other.domainID)?.types ?? [])]).toEqual([
    'Elearn',
    'Assessment',
    'Library',
    'Classroom_Training',
    'Authentication',
    'Accomplishment',
  ]);

  // Added after the earlier loads, so that the next read of the types gets the 500. A save must
  // not be offered then, as the page doesn't know what the domain has.
  client.world.faults.push({
    path: AssignModuleType.GetModuleTypePurchase,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.choose('domain', client.tenant.host);
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).toContain('Try again');
  expect(client.text()).not.toContain('Save the module types');
});

it('keeps what is ticked while a save is on its way, and counts it as unsaved', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('tenant/moduletypes');
  await client.choose('domain', client.tenant.host);
  // Looks the box up anew at each call, so that it reads what the page shows at that moment.
  const box = (type: string) => {
    const labels = [...client.element().querySelectorAll('app-tick-list label')];
    return labels.find(({ textContent }) => textContent.includes(type))?.querySelector('input');
  };
  // Somebody else takes one away meanwhile.
  const purchase = purchasesOf(client.world).get(client.tenant.domainID);
  if (!purchase) throw new Error('Nothing is known of the domain');
  purchase.types = new Set([...purchase.types].filter((type) => type !== 'Library'));
  box('Points')?.click();
  // Not awaited yet, so that the next click falls while the save is on its way.
  const saved = client.click(`Save the module types of ${client.tenant.host}`);
  const isOn = box('Accomplishment')?.checked;
  box('Accomplishment')?.click();
  await saved;
  expect(client.text()).toContain('The module types were saved');
  // The late tick survives the answer and still counts as unsaved, while `Library`, taken away
  // elsewhere, is neither shown as ticked nor written back.
  expect(box('Accomplishment')?.checked).toBe(!isOn);
  expect(box('Library')?.checked).toBe(false);
  expect([...purchase.types]).not.toContain('Library');
  expect(warnsOfLoss()).toBe(true);
});
