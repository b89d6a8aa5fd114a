/*
 * Checks which field has the focus once a form has opened. The first test walks through the
 * tenant's menu, presses the main button of each list page and sorts the addresses by where the
 * focus went. The others delay the answers and look at phones and at somebody who has moved on.
 */
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { TestClient } from '#testing/test-client';

const look = (isPhone: boolean) =>
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: isPhone } as MediaQueryList);

// Otherwise the answer about the phone would reach the next test.
afterEach(() => vi.restoreAllMocks());

it('every form in a list’s place leads to its first field', async () => {
  look(false);
  const client = new TestClient({ user: 'admin' });
  const led: string[] = [];
  const missed: string[] = [];
  for (const { PageUrl: address } of menuOf(client.tenant)) {
    if (!address) continue;
    await client.openEntry(address);
    const list = client.element().querySelector('app-list-page');
    list?.closest('main')?.focus(); // as Safari does when a button is pressed
    list?.querySelector<HTMLElement>('.page-head button.ant-btn-primary')?.click();
    await client.settle();
    // The form stands after a hidden child of the list page. Where there is none, the address
    // counts neither as led nor as missed.
    const form = list?.querySelector(':scope > [hidden] ~ *');
    const first = form?.querySelector('input, select, textarea, [role=combobox]');
    if (form) (first === document.activeElement ? led : missed).push(address);
  }
  expect(missed).toEqual([]);
  // Keeps the test from passing because hardly any form was opened.
  expect(led.length).toBeGreaterThan(30);
});

it.each([
  ['a field that comes with its record gets the focus', false, 'layout-name'],
  ['a late record opens no phone’s keys', true, ''],
])('%s', async (_, isPhone, focused) => {
  look(isPhone);
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/templatelayouts');
  // Added once the list is there, so only what the record needs comes late.
  client.world.faults.push({ path: '', times: 99, status: 200, delay: 50 });
  await client.click('LETTER');
  expect(document.activeElement?.id).toBe(focused);
});

it('leaves the focus to somebody who has gone on while more was loading', async () => {
  look(false);
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/templates');
  client.world.faults.push({ path: '', times: 99, status: 200, delay: 50 });
  // Each focus is taken away again by a timer, so a form that set it once more after loading would
  // add a second entry.
  const focused: string[] = [];
  client.element().addEventListener('focusin', ({ target }) => {
    focused.push((target as HTMLElement).id);
    setTimeout(() => (target as HTMLElement).blur()); // as by a click beside the fields
  });
  await client.click('New template');
  expect(focused).toEqual(['template-name']);
});
