import { Component, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import type { FileRule } from '#core/file-rule';
import { FileStore } from '#core/file-store';
import { queryText } from '#protocol/query-text';
import { TestClient } from '#testing/test-client';
import { FileField } from './file-field';

@Component({
  template: '<app-file-field atOnce id="logo" [formField]="form.logo" [rule]="rule" />',
  imports: [FileField, FormField],
})
class Page {
  readonly rule: FileRule = {
    moduleName: 'User',
    path: ({ domainID }) =>
      queryText('v1/User/SaveFile', { DomainID: domainID, ModuleName: 'Logo' }),
    types: ['image/svg+xml', 'application/pdf'],
    otherType: 'Choose a drawing.',
    pixels: {
      exactly: { width: 40, height: 20 },
      message: 'PIXELS_EXACTLY',
    },
  };
  readonly form = form(signal<{ logo: File | string }>({ logo: 'Images/old.svg' }));
}

const drawing = (width: number, name = 'new.svg') =>
  new File([`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="20"/>`], name, {
    type: 'image/svg+xml',
  });

async function openPage() {
  const client = new TestClient({ user: 'admin' });
  const { form } = await client.show(Page);
  const drop = (file: File) => {
    const event = Object.assign(new Event('drop', { cancelable: true }), {
      dataTransfer: { files: [file] },
    });
    client.element().querySelector('.file')?.dispatchEvent(event);
  };
  return { client, drop, logo: form.logo };
}

it('says what it takes, and keeps what it has when a file is refused', async () => {
  const { client, drop, logo } = await openPage();
  expect(client.text()).toContain('SVG, PDF exactly 40 × 20 pixels');
  const refused = [
    [drawing(41), 'new.svg: exactly 40 × 20 pixels'],
    [new File([''], 'a.gif', { type: 'image/gif' }), 'a.gif: Choose a drawing.'],
  ] as const;
  for (const [file, reason] of refused) {
    drop(file);
    await client.settle();
    expect(client.text()).toContain(reason);
    expect(logo().value()).toBe('Images/old.svg');
  }
});

it('sends a file at once, and the form waits for it', async () => {
  const { client, drop, logo } = await openPage();
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 300 });
  drop(drawing(40));
  await expect.poll(() => logo().errors()[0]?.message).toBe('UPLOAD_RUNNING');
  await expect.poll(() => logo().value()).toMatch(/^Download\/Logo\/.*new.svg$/);
  await client.settle();
  expect(client.requests.at(-1)?.url).toMatch(/SaveFile\?DomainID=\d+&ModuleName=Logo$/);
  expect(logo().valid()).toBe(true);

  client.element().querySelector<HTMLElement>('[aria-label^=Remove]')?.click();
  expect(logo().value()).toBe('');
});

it.each([
  [500, 'new.svg: Something went wrong'],
  [504, 'new.svg: No answer came. Please try again.'],
])('says why a file that is sent at once has not arrived: %i', async (status, text) => {
  const { client, drop } = await openPage();
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status, delay: 0 });
  drop(drawing(40));
  await expect.poll(() => client.text()).toContain(text);
});

it.each([
  ['taken', drawing(40), 200],
  ['of another size', drawing(41), 200],
  ['refused by the server', drawing(40), 500],
  ['cancelled', drawing(40), 200],
])(
  'holds the last file that was taken, when the one dropped after it is %s',
  async (end, last, status) => {
    const { client, drop, logo } = await openPage();
    const path = 'v1/User/SaveFile';
    client.world.faults.push(
      { path, times: 1, status: 200, delay: 400 },
      { path, times: 1, status, delay: end === 'cancelled' ? 2000 : 0 },
    );
    drop(drawing(40, 'first.svg'));
    await expect.poll(() => client.text()).toContain('first.svg');
    await expect.poll(() => client.get(FileStore).uploads()).toHaveLength(1);
    drop(last);
    if (end === 'cancelled') {
      await expect.poll(() => client.get(FileStore).uploads()).toHaveLength(2);
      await client.click('Cancel');
    }
    if (end === 'taken') {
      await expect.poll(() => logo().value()).toMatch(/new.svg$/);
      expect(client.get(FileStore).uploads()).toEqual([]); // the first one was stopped
    }
    await expect.poll(() => client.get(FileStore).uploads()).toEqual([]);
    await client.settle();
    expect(logo().value()).toMatch(end === 'taken' ? /new.svg$/ : /first.svg$/);
    // Whoever has overlooked that his last file isn't there doesn't save without it.
    expect(logo().valid()).toBe(end === 'taken');
    if (end !== 'taken') await client.click('Close');
    expect(logo().valid()).toBe(true);
    expect(logo().value()).toMatch(end === 'taken' ? /new.svg$/ : /first.svg$/);
  },
);
