/*
 * Checks the ways out of a question: the back button, leaving the page, Escape, and a "yes" whose
 * action fails. Each test opens a page first and then looks at the dialog drawn over it.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { BrowserDevice } from '#core/device/browser-device';
import { TestClient } from '#testing/test-client';

it('closes with the phone’s back button what lies in front, then asks before the app ends', async () => {
  let ends = 0;
  // Counts the exits instead of ending anything, so the test can tell a question that was closed
  // from one that was agreed to.
  const exit = async () => await Promise.resolve(ends++);
  const device = Object.assign(new BrowserDevice('android'), { exit });
  const stored = { SplashShowed: 'YES', isFeedbackShown: 'true' };
  const client = new TestClient({ user: 'learner', device, stored });
  await client.open('/b2b/index');
  const open = () => client.element().querySelector('dialog[open]')?.textContent ?? '';
  const press = async () => {
    document.dispatchEvent(new Event('backbutton'));
    await client.settle();
    return open();
  };

  expect(open()).toContain('following permissions');
  expect(await press()).toBe('');
  expect(await press()).toContain('Are you sure you want to exit?');
  // Back on the exit question counts as no: it closes, and the next press has to ask again.
  expect(await press()).toBe('');
  expect(ends).toBe(0);

  await press();
  await client.click('Yes');
  expect(ends).toBe(1);
});

it('answers no for whoever leaves the page', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin');
  // The promise is kept rather than awaited here, as it settles only when the question is
  // answered, which leaving the page does below.
  const answer = client.get(ConfirmDialogService).confirm();
  await client.settle();
  expect(client.text()).toContain('Are you sure?');

  await client.open('/admin/subpagelist/1');

  expect(await answer).toBe(false);
  expect(client.text()).not.toContain('Are you sure?');
});

it('loses no typed reason by Escape', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/assess');
  void client.get(ConfirmDialogService).confirm('', { reason: 'REASON' });
  await client.settle();
  const dialog = document.querySelector('dialog');
  // dispatchEvent returns false when a listener has prevented the default, so true means that
  // Escape may close the dialog and false that it is held back.
  const closes = () => dialog?.dispatchEvent(new Event('cancel', { cancelable: true }));
  expect(closes()).toBe(true);
  await client.fill('#question-reason', 'I am ill');
  expect(closes()).toBe(false);
  dialog?.close(); // browsers do so when it has refused that before
  expect(dialog?.open).toBe(true);
  await client.click('Cancel');
  expect(client.text()).not.toContain('Are you sure?');
});

it('says why a yes has failed until somebody tries again', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/assess');
  let isTried = false;
  // The second attempt never settles, so the last check sees the question while its action still
  // runs. This proves that the old failure is cleared when somebody tries again, not only after a
  // success.
  const act = () => (isTried ? new Promise<boolean>(() => undefined) : Promise.resolve(false));
  void client.get(ConfirmDialogService).confirm('', { act });
  await client.settle();
  await client.click('Yes');
  expect(client.text()).toContain('Something went wrong');
  isTried = true;
  await client.click('Yes');
  expect(client.text()).not.toContain('Something went wrong');
});
