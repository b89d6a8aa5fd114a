/*
 * Checks how Escape in an empty search field closes a dialog, through a page that shows a
 * `DialogFrame` until it tells `closed`.
 */
import { Component, signal } from '@angular/core';
import { TestClient } from '#testing/test-client';
import { DialogFrame } from './dialog-frame';

@Component({
  template: `
    @if (isOpen()) {
      <app-dialog-frame title="SEARCH" (closed)="isOpen.set(false)">
        <input type="search" />
      </app-dialog-frame>
    }
  `,
  imports: [DialogFrame],
})
class FinderComponent {
  readonly isOpen = signal(true);
}

it('closes by Escape in a search field only when there is nothing left to empty', async () => {
  const client = new TestClient({ user: 'admin' });
  const host = await client.show(FinderComponent);
  const escape = () => {
    // A key event made by script doesn't make the browser close the dialog, so what closes it here
    // is the handler of `OpenDialog`.
    const key = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true });
    client.element().querySelector('input')?.dispatchEvent(key);
    return host.isOpen();
  };
  await client.fill('input', 'pier');
  expect(escape()).toBe(true);
  await client.fill('input', '');
  expect(escape()).toBe(false);
});
