/*
 * Tests the splash pages from the rules of the form to the list and the editor. The first tests
 * call the form's functions directly with a fixed date. The others work the pages as an
 * administrator and check the demo server's data or what a learner is sent. Those about uploads
 * share sendFilm, which stops while a film is on its way.
 */
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { splashesOf } from '#demo-server/subjects/content/splash';
import { widgetsModuleKeys } from '#protocol/home/paths';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import {
  filmRule,
  isTooLong,
  newSplash,
  readSplash,
  splashFaults,
} from '../splash-editor/splash-form';

/**
 * A fixed day keeps the cases about expiry independent of the real date.
 */
const today = '2026-03-09';
/**
 * Complete except for the kind, which the cases add. Frequency 0 and an expiry of today are the
 * lowest values that must pass.
 */
const whole = { ...readSplash(newSplash(1)), name: 'Ice', frequency: 0, expiry: today };

// The faults are expected in the order of the form's fields. A picture doesn't satisfy a film
// page, and a frequency of null counts as no choice.
it.each([
  [
    readSplash(newSplash(1)),
    ['ENTERSPLASHNAME', 'SELECTUPLOADTYPE', 'SELECTFREQUENCY', 'ENTEREXPIRYSPLASH'],
  ],
  [{ ...whole, upload: 'Text', text: 'Hold the rail' }, []],
  [{ ...whole, upload: 'Text', expiry: '2026-03-08' }, ['ENTERTEXT', 'EXPIRYDATECANTPASTDATE']],
  [{ ...whole, upload: 'Video', picture: '/a.png' }, ['CHOOSEUPLOADATTACHMNT']],
  [
    { ...readSplash({ ...newSplash(1), frequency: null }), name: 'Ice', upload: 'Text', text: 'A' },
    ['SELECTFREQUENCY', 'ENTEREXPIRYSPLASH'],
  ],
])('finds what is wrong with %j', (form, faults) => {
  expect(Object.values(splashFaults(form, today)).filter(Boolean)).toEqual(faults);
});

it('counts a text without its tags, and takes films of two kinds', () => {
  expect([500, 501].map((n) => isTooLong(`<p>${'a'.repeat(n)}</p>`))).toEqual([false, true]);
  expect(filmRule.types).toEqual(['video/mp4', 'video/flv']);
});

it('activates and deletes pages, which changes what learners see', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('modifydeletesplash');
  // Asks anew at each call, so the same question can be put before and after an action.
  const seen = () => {
    const learner = signedCalls(client.world, 'b2b', 'learner');
    return JSON.stringify(learner('GET', `${widgetsModuleKeys.splash}?DomainID=20184`).body);
  };
  expect(seen()).not.toContain('New gate times');
  await client.tick('New gate times');
  await client.click('Activate');
  expect(client.text()).toContain('Selected Splash Activated Successfully.');
  expect(seen()).toContain('New gate times');

  await client.tick('New gate times');
  await client.tick('New walkways');
  await client.click('Delete');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  // Two parts after the split mean that the text appears once, although two pages were ticked.
  expect(client.text().split('Splash Deleted Successfully.')).toHaveLength(2);
  expect(seen()).not.toContain('New walkways');
});

// Taking the choice back must stop the save. If "" were read as a number it would be 0, every
// sign-in, so the stored 3650 has to remain.
it('tells no frequency from every sign-in', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('modifydeletesplash');
  await client.click('New walkways');
  await client.choose('frequency', 'Select Frequency');
  await client.click('Save');
  expect(splashesOf(client.tenant).find(({ splashID }) => splashID === 2)?.frequency).toBe(3650);
});

it('changes a page without losing its picture', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('modifydeletesplash');
  await client.click('New walkways');
  const name = client.element().querySelector('#name') as HTMLInputElement;
  expect(name.value).toBe('New walkways');
  await client.fill(name, 'Newer walkways');
  await client.click('Save');
  // Only the name was typed. The picture, the frequency and the expiry have to survive the way
  // through the form, while the status isn't in the form and comes from the loaded record.
  const changed = splashesOf(client.tenant).find(({ splashID }) => splashID === 2);
  expect(changed).toMatchObject({
    splashName: 'Newer walkways',
    uploadAttachment: '/assets/demo/cone.svg',
    frequency: 3650,
    splashExpiry: '2099/12/31',
    status: 1,
  });
});

/**
 * Begins to save a page with a film, which is on its way for a moment. `saving` ends before that:
 * the client doesn't count uploads as work that it waits for.
 */
async function sendFilm() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('modifydeletesplash');
  await client.click('New walkways');
  await client.fill('#name', 'Walkways, filmed');
  await client.choose('upload', 'Video');
  await chooseFile(client, new File(['film'], 'walkways.mp4', { type: 'video/mp4' }));
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 400 });
  const saving = client.click('Save');
  // Waits for the control that stops an upload, as proof that the film is on its way before a test
  // goes on.
  await expect.poll(() => client.element().querySelector('[data-stops-upload]')).not.toBeNull();
  // Looks the page up at each call, because its record may have been replaced by another object.
  const stored = () => {
    const splash = splashesOf(client.tenant).find(({ splashID }) => splashID === 2);
    if (!splash) throw new Error('There is no such page');
    return splash;
  };
  return { client, saving, stored };
}

it('keeps what a colleague has changed while a film was on its way', async () => {
  const { client, saving, stored } = await sendFilm();
  const splashes = splashesOf(client.tenant);
  // Changes the frequency, which the form left alone. The save must therefore keep the 7 and still
  // bring its own new name.
  splashes[splashes.indexOf(stored())] = { ...stored(), frequency: 7 };
  await saving;
  await expect.poll(stored).toMatchObject({ splashName: 'Walkways, filmed', frequency: 7 });
});

// Covers two ways out: a navigation by the router and a click on the button in the action bar.
it.each([
  (client: TestClient) => client.get(Router).navigateByUrl('/admin/subpagelist/1/coursetopics'),
  (client: TestClient) =>
    client.element().querySelector<HTMLElement>('.action-bar [type=button]')?.click(),
])('changes no page that was left while its film was on its way (%#)', async (leave) => {
  const { client, saving, stored } = await sendFilm();
  // Not awaited, because leaving is held up until the question below has been answered.
  void leave(client);
  const { questions } = client.get(ConfirmDialogService);
  await expect.poll(() => questions()[0]?.message).toBe('LEAVE_UNSAVED');
  questions()[0]?.answer(true); // the only question
  await saving;
  await expect.poll(() => client.text()).toContain('The upload was cancelled.');
  await client.settle();
  // The editor must be gone and the old name still stored, so neither the upload nor the save was
  // completed behind the administrator's back.
  expect(location.pathname).not.toContain('addmodifysplash');
  expect(stored()).toMatchObject({ splashName: 'New walkways' });
});
