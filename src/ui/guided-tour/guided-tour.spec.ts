/*
 * Runs tours on pages of the app and judges them by two things: the popover's text in the
 * document, and the demo server's record of whether a tour was seen. The cases cover what ends a
 * tour (leaving the page, Escape, the back button) and what only holds it back, namely a dialog or
 * a navigation under way.
 */
import { Router } from '@angular/router';
import { touredOf, toursOf } from '#demo-server/subjects/home/tours';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { GuidedTour } from './guided-tour';

/**
 * Empty when no popover is in the document, so comparing with '' checks that no tour shows.
 */
const popover = () => document.querySelector('.driver-popover')?.textContent ?? '';

/** For somebody who has seen no tour yet. */
function newClient(options?: { device: TestPhone; stored: Record<string, string> }): TestClient {
  const client = new TestClient({ user: 'learner', ...options });
  // Has to happen before a page opens, because a tour recorded as seen is not offered again.
  touredOf(client.tenant).clear();
  return client;
}
const settled = () => new Promise((resolve) => setTimeout(resolve, 50));

it('shows a tour once, and ends it with its page', async () => {
  const client = newClient();
  await client.open('/b2b/elearn');
  await settled();
  expect(popover()).toContain('Where you stand');
  await client.open('/b2b/catalogue/elearn');
  await settled();
  expect(popover()).toBe('');
  // Polled, since the tour is stored as seen only after its popover has gone.
  await expect
    .poll(() => toursOf(client.tenant).map(({ Stage, Status }) => [Stage, Status]))
    .toEqual([['ElernHomeTutorialUser', true]]);
});

it('never points at a page that is being left', async () => {
  const client = newClient();
  await client.open('/b2b/support');
  const router = client.get(Router);
  let arrive: (isAllowed: boolean) => void = () => undefined;
  const wait = () => new Promise<boolean>((resolve) => (arrive = resolve));
  // The guard keeps the navigation to "/far" pending until `arrive` is called. The route goes
  // first so that no other route matches before it.
  router.resetConfig([{ path: 'far', canActivate: [wait], children: [] }, ...router.config]);
  const leaving = router.navigateByUrl('/far');
  const steps = [{ element: '.support_page h1', title: 'Here you are', text: '' }];
  const offered = client.get(GuidedTour).offer('Try', steps, () => undefined);
  // Long enough for the tour to look more than once, at 200 ms apart, whether the page is still
  // being left.
  await new Promise((resolve) => setTimeout(resolve, 500));
  arrive(true);
  await leaving;
  expect(popover()).toBe('');
  // The offer must also settle when its tour is dropped, or later tours would wait for it forever.
  await offered;
});

it('waits until nothing lies over it', async () => {
  const client = newClient();
  await client.open('/b2b/support');
  void client.get(ConfirmDialogService).confirm();
  await client.settle();
  const steps = [{ element: 'h1, h2', title: 'Here you are', text: '' }];
  void client.get(GuidedTour).offer('Try', steps, () => undefined);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(popover()).toBe('');
  // The tour notices the closed dialog at its next look, up to 200 ms later, hence the waiting
  // below.
  await client.click('Yes');
  await vi.waitFor(() => expect(popover()).toContain('Here you are'));
});

it('gives way to a dialog that opens during it, and goes on after that', async () => {
  const client = newClient();
  await client.open('/b2b/elearn');
  await vi.waitFor(() => expect(popover()).toContain('Where you stand'));
  // Moves on to the second stop, so that resuming there differs from starting over.
  document.querySelector<HTMLElement>('.driver-popover-next-btn')?.click();
  await vi.waitFor(() => expect(popover()).not.toContain('Where you stand'));
  const second = popover();
  void client.get(ConfirmDialogService).confirm();
  await client.settle();
  // Focus inside a dialog is what makes the tour note its stop and give way, at once.
  document.querySelector<HTMLElement>('dialog button')?.focus();
  expect(popover()).toBe('');
  await settled();
  // A tour that was merely covered must not count as seen, or it could not be told from a finished
  // one.
  expect(toursOf(client.tenant).map(({ Status }) => Status)).toEqual([false]);
  await client.click('Yes');
  await vi.waitFor(() => expect(popover()).toBe(second));
  const press = (type: string, repeat = false) =>
    document.body.dispatchEvent(new KeyboardEvent(type, { key: 'Escape', bubbles: true, repeat }));
  // A repeated keydown is not taken as a fresh press, so the keyup after it is swallowed before it
  // can end the tour. The full press further down gets through.
  press('keydown', true); // of the key that has closed the dialog
  press('keyup');
  expect(popover()).toBe(second);
  press('keydown');
  press('keyup');
  expect(popover()).toBe('');
  await expect.poll(() => toursOf(client.tenant).map(({ Status }) => Status)).toEqual([true]);
});

it('ends a tour with the phone’s back button, and stays on its page', async () => {
  const client = newClient({
    device: new TestPhone(),
    stored: { permissions: 'agree' }, // else the question after them comes first
  });
  await client.open('/b2b/elearn');
  await vi.waitFor(() => expect(popover()).toContain('Where you stand'));
  // The tour handles this event itself while it shows, so it closes and the address stays.
  document.dispatchEvent(new Event('backbutton'));
  await client.settle();
  expect(popover()).toBe('');
  expect(location.pathname).toBe('/b2b/elearn');
});
