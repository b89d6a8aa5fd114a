/*
 * Drives the list of categories and its form through a test client and compares what the page says
 * with the requests sent and the demo server's data. Each test starts a new client, so changes to
 * its tenant and its faults concern that test. Faults have to be pushed before the click whose
 * request they are to meet. Some tests change the server's data directly, which stands for a
 * colleague's work.
 */
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { categoriesOf } from '#demo-server/subjects/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';

async function openCategories() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/categories');
  // A function, so that it reads the requests at the time of the call, including those sent after
  // the page was opened.
  const actions = () =>
    client.requests.filter(({ url }) => url.endsWith(paths.managecategoryList)).map((r) => r.body);
  return { client, actions };
}

it('keeps the form when the name is taken, and the list when it is left', async () => {
  const { client } = await openCategories();
  expect(client.text()).toContain('What keeps everybody whole.');
  await client.click('Machines');
  // Differs from the existing "Safety" in its capital alone, so the name has to count as taken
  // whatever its case.
  await client.type('Category name', 'safety');
  await client.click('Save');
  expect(client.text()).toContain('Category Name Already Exists!!');
  await client.click('Cancel');
  expect(client.text()).toContain('Machines');

  await client.click('New category');
  await client.type('Category name', 'Weather');
  // The password was changed on another device.
  client.world.faults.push({ path: paths.categoryListDetails, times: 1, status: 401, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('Sign in again to go on');
  // Copies the entries before the storage is cleared, so that the same session can be put back
  // below.
  const session = Object.entries<string>(localStorage);
  const key = String(enAppSession.UserPassWord);
  localStorage.clear(); // like a sign-out in another tab
  // Browsers send this event to other tabs, not to the one that changed the storage, so the test
  // has to dispatch it itself.
  dispatchEvent(new StorageEvent('storage', { key }));
  await client.click('Save');
  expect(client.text()).toContain('Sign in again to go on');
  // Putting the entries back is like signing in again in another tab. The next "Save" has to
  // succeed with the name typed before.
  for (const [name, value] of session) localStorage.setItem(name, value);
  dispatchEvent(new StorageEvent('storage', { key }));
  await client.settle();
  await client.click('Save');
  expect(client.text()).toContain('Category Name added successfully');
  expect(categoriesOf(client.tenant).at(-1)).toMatchObject({ name: 'Weather', isActive: true });
});

it('says that a category is gone which a colleague has deleted meanwhile', async () => {
  const { client } = await openCategories();
  await client.click('Machines');
  const all = categoriesOf(client.tenant);
  // Empties and refills the array in place. Assigning a filtered copy to a variable would leave
  // the server's list as it was.
  all.splice(0, all.length, ...all.filter(({ name }) => name !== 'Machines'));
  await client.type('Category name', 'Cranes');
  await client.click('Save');
  expect(client.text()).toContain('no longer in the list');
  // The new name must not be in any request: saving has to stop once the row is found to be
  // missing. The `?? ''` is needed since JSON.stringify(undefined) returns undefined, which has no
  // `includes`.
  expect(
    client.requests.filter(({ body }) => JSON.stringify(body ?? '').includes('Cranes')),
  ).toEqual([]);
});

it('keeps the ticks of categories that trainings need', async () => {
  const { client, actions } = await openCategories();
  await client.tick('Safety');
  await client.click('Deactivate');
  expect(client.text()).toContain('Category is linked with trainings');
  expect(client.text()).toContain('1 ticked');

  // The refused action has left "Safety" ticked, so this second tick removes it. That is why the
  // next request holds "4" alone and not "1,4".
  await client.tick('Safety');
  await client.tick('Customs');
  await client.click('Activate');
  expect(client.text()).toContain('Category activated successfully');
  expect(client.text()).not.toContain('1 ticked');
  expect(actions()).toEqual([
    { domainID: 20184, categoryIDs: '1', Action: 'DEACTIVE', response: '' },
    { domainID: 20184, categoryIDs: '4', Action: 'ACTIVE', response: '' },
  ]);
});

it('calls no category inactive of which the service doesn’t say so', async () => {
  const client = new TestClient({ user: 'admin' });
  // Done before the page is opened, so that the first load already brings rows without a status.
  for (const one of categoriesOf(client.tenant)) Object.assign(one, { isActive: undefined });
  await client.openEntry('classroomtraining/categories');
  expect(client.text()).toContain('Machines');
  expect(client.text()).not.toContain('Inactive');
});

it('takes its messages away after a while', async () => {
  const { client } = await openCategories();
  await client.tick('Customs');
  // Replaced only now, so that opening the page and ticking still run on real timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // Not awaited, since the click may wait for timers that move only when the test advances them.
  // The message is there after 1000 ms and gone after 4000, which is beyond its `stays: 3000`.
  const acted = client.click('Activate');
  await vi.advanceTimersByTimeAsync(1000);
  expect(client.text()).toContain('Category activated successfully');
  await vi.advanceTimersByTimeAsync(3000);
  vi.useRealTimers();
  // The click may still hang on a replaced timer that won't fire any more, so a settled page is
  // enough to go on.
  await Promise.race([acted, client.settle()]);
  expect(client.text()).not.toContain('Category activated successfully');
});

it('saves though the page is left before the list could be read again', async () => {
  const { client } = await openCategories();
  await client.click('Machines');
  await client.type('Category name', 'Machinery');
  // With status 200 this fault merely delays the reply, by 300, which leaves time to navigate away
  // while saving is under way.
  client.world.faults.push({ path: paths.categoryListDetails, times: 1, status: 200, delay: 300 });
  const save = [...client.element().querySelectorAll('button')].find(
    ({ textContent }) => textContent.trim() === 'Save',
  );
  // A plain click returns at once, so that the navigation below starts before the save has ended.
  save?.click();
  const { questions } = client.get(ConfirmDialogService);
  const left = client.get(Router).navigateByUrl('/b2b/index');
  // Leaving during the save raises a question, and the navigation stays pending until it is
  // answered.
  await expect.poll(questions).toHaveLength(1);
  questions()[0]?.answer(true);
  expect(await left).toBe(true);
  // Polled, because the change may reach the server only after the navigation has finished.
  await expect
    .poll(() => categoriesOf(client.tenant).map(({ name }) => name))
    .toContain('Machinery');
});
