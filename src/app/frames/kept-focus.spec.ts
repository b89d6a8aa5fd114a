/*
 * Checks where the focus rests after a page turns, a dialog closes, or a control is removed or
 * locked. Most tests press a control as a keyboard user would and then poll, because KeptFocus
 * acts with a delay. One test uses a pointer instead, to show that the return from a dialog works
 * for everybody.
 */
import { Router } from '@angular/router';
import { ModalService } from '#core/modal.service';
import { TestClient } from '#testing/test-client';

/** The name of what has the focus, once that has come to rest. */
const focused = () =>
  expect.poll(() => {
    // After a change KeptFocus waits 50 ms, then usually another 100 ms to see that nothing loads,
    // so a single look would come too early.
    const { activeElement: now } = document;
    return now?.getAttribute('aria-label') ?? now?.textContent.trim();
  });

async function press(client: TestClient, selector: string) {
  const control = client.element().querySelector<HTMLElement>(selector);
  if (!control) throw new Error(`No ${selector}`);
  // A scripted click doesn't move the focus, so it is set first. Without a recent pointer event
  // such a click counts as one by keyboard.
  control.focus();
  control.click();
  await client.settle();
}

it('leads from a link to the title of its page, also from the menu', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/index');
  await press(client, '#m_aside_left a[href="/b2b/assess"]');
  await focused().toBe('Assessments');
  expect(document.activeElement?.localName).toBe('h1');
  expect(document.title).toBe('Assessments – Harbour');
});

it.each(['button', 'a'])('leads from the trail to the title above: %s', async (control) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('coupons');
  await press(client, `.breadcrumb1 ${control}`);
  await focused().toBe('Audiences');
  expect(document.activeElement?.localName).toBe('h1');
});

// Phones' keyboards don't say which key it was.
it.each(['a', 'Backspace', 'Unidentified'])('goes on beside a page that turns: %s', async (key) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  const search = document.querySelector<HTMLInputElement>('.menu-search');
  search?.focus();
  // Someone who is typing in the menu must not lose the box to the new page's title, unlike
  // someone who has pressed a link.
  search?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  await client.get(Router).navigateByUrl('/b2b/support');
  await client.settle();
  expect(document.title).toContain('Support');
  expect(document.activeElement).toBe(search);
});

it('names the window after the first page too, which has no frame', async () => {
  const client = new TestClient();
  await client.open('/login');
  await expect.poll(() => document.title).toBe('Sign in to your courses – Harbour');
});

it('returns from a question to what asked it, and leads to the next row when that is gone', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('coupons');
  const first = '[aria-label="Delete: QUAY-2026"]';
  await press(client, first);
  // The first button declines, so the row remains and its own button gets the focus back.
  await press(client, 'dialog footer button');
  await focused().toBe('Delete: QUAY-2026');

  await press(client, first);
  await press(client, 'dialog footer button:last-child');
  expect(client.element().querySelector(first)).toBeNull();
  // The next row has moved up to the deleted one's position, and the same control in it takes
  // over.
  await focused().toBe('Delete: SPRING & SUN');
});

it('returns from a message to what was locked when it came, with a mouse and without a frame too', async () => {
  const client = new TestClient();
  await client.open('/login');
  const field = client.element().querySelector('input');
  if (!field) throw new Error('No field');
  field.focus();
  field.disabled = true;
  void client.get(ModalService).error('You are offline');
  await client.settle();
  // Marks the user as one with a mouse. The click that follows within 500 ms doesn't undo that, so
  // only the return after a dialog can act.
  document.querySelector('dialog')?.dispatchEvent(new PointerEvent('pointerdown'));
  await press(client, 'dialog .close');
  expect(document.activeElement).toBe(document.body);
  // Unlocking changes an attribute that KeptFocus observes, which makes it try the field again.
  field.disabled = false;
  await expect.poll(() => document.activeElement).toBe(field);
});

it('goes on to the next step once a button has done its work', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('audience/rules');
  await client.click('New rule');
  await client.type('Name of the rule', 'Quay, south');
  await press(client, 'app-first-step form button');
  await expect.poll(() => document.activeElement?.id).toBe('rule-audience');
});

it('goes on with the row that was ticked once a list has done what was asked', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/700/modifydeletebanner');
  const box = client
    .element()
    .querySelector<HTMLInputElement>('tbody tr:nth-child(2) [type=checkbox]');
  const name = box?.getAttribute('aria-label');
  // The tick fires a change event, by which KeptFocus remembers this row for when the list's
  // buttons are locked.
  await press(client, 'tbody tr:nth-child(2) [type=checkbox]');
  await press(client, '.action-bar button');
  await focused().toBe(name);
});
