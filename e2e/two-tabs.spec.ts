/*
 * Checks what a tab does when another tab of the same browser signs out or signs in somebody else.
 * Both are pages of one browser context and share its storage, so `signIn` in the second changes
 * the user for the first as well. A form, an exam's result or a course's values have to wait there
 * with a notice, and go out only once their own user is back. The world's journal and what is left
 * on the device show whether something was sent.
 */
import { expect, type Page } from '@playwright/test';
import { demoPassword } from '#demo-server/demo-accounts';
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { leftOnDevice } from './left-on-device';
import { openCourse, playInPage, turnTo } from './open-course';
import { test } from './test';

/** Signs in another user, in another tab of the same browser. */
async function signIn(tab: Page, name: string, password = demoPassword): Promise<void> {
  // Signing out first brings up the login form whoever was signed in, and waiting for the start
  // page at the end makes sure that the change of user is complete.
  await tab.goto('/logout');
  await tab.getByLabel('Username / Email ID').fill(name);
  await tab.getByLabel('Password', { exact: true }).fill(password);
  await tab.keyboard.press('Enter');
  await tab.waitForURL('/b2b/index');
}

test('a form waits for its user, whoever signs in in another tab', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('admin');
  const tab = await page.context().newPage();
  const address = 'classroomtraining/categories';
  const entry = menuOf(tenantOf(world, 'b2b')).find(({ PageUrl }) => PageUrl === address);
  await page.goto(`/admin/subpagelist/${entry?.MenuStructureID}/${address}`);
  await page.getByRole('button', { name: 'New category' }).click();
  const name = page.locator('#category-name');
  await name.fill('Weather');
  const save = () => page.getByRole('button', { name: 'Save', exact: true }).click();
  // A function, because the journal grows: each call filters it anew.
  const saved = () =>
    world.journal.filter(({ method, path }) => method === 'POST' && path.endsWith('/Category'));

  await tab.goto('/logout');
  await expect(tab).toHaveURL(/login/);
  await save();
  await expect(page.getByText('no longer signed in')).toBeVisible();
  // Leaving through the menu asks first while the form is unsaved, and 'Cancel' keeps the form
  // open.
  await page.locator('#m_aside_left').getByRole('link').last().click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel' }).click();

  await signIn(tab, 'learner');
  await save();
  await expect(page.getByText('Somebody else has signed in')).toBeVisible();
  await expect(name).toHaveValue('Weather');
  expect(saved()).toEqual([]);

  await signIn(tab, 'admin');
  await save();
  await expect(name).toBeHidden();
  await expect(page.getByText('Weather')).toBeVisible();
  // Exactly one: the two refused attempts weren't kept and sent along with this one.
  expect(saved()).toHaveLength(1);

  await signIn(tab, 'learner');
  await expect(page).toHaveURL('/b2b/index'); // it held nothing unsaved
});

test('a page that a new password has cut off is there again once its user has signed in in another tab', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  const tab = await page.context().newPage();
  const account = accountOf(world, 'b2b', 'learner');
  // Changed in the world itself, so the open page learns of it only with its next calls.
  account.password = 'Lighthouse7'; // set on another device
  await page.goto('/b2b/learningpath');
  await expect(page.getByText('no longer signed in')).toBeVisible();
  await signIn(tab, 'learner', account.password);
  await expect(page.getByText('A year on the quay')).toBeVisible();
});

test('a result handed in while another tab has signed in somebody else arrives when the learner is back', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  const tab = await page.context().newPage();
  // Encoding the encrypted id keeps characters such as + and / from being read as part of the
  // address.
  await page.goto(`/launchassessment;assessmentID=${encodeURIComponent(encryptText('62'))}`);
  await expect(page.locator('.question')).toBeVisible();
  await signIn(tab, 'admin');
  await page.getByRole('button', { name: 'Hand in' }).click();
  // No question was answered, so handing in has to be confirmed.
  await page.getByRole('button', { name: 'Hand in anyway' }).click();
  await expect(page.getByText('Somebody else has signed in')).toBeVisible();
  await signIn(tab, 'learner');
  // Nothing is pressed again: the return of the learner alone has to send the result.
  await expect(page.getByText('Your result has arrived')).toBeVisible();
  await expect(page.getByText('Somebody else has signed in')).toBeHidden();
});

test('a course that ends after another tab has signed out says so, and is sent after the next sign-in', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  const tab = await page.context().newPage();
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Office', 'Phishing');
  const course = await playInPage(page);
  await tab.goto('/logout');
  await expect(tab).toHaveURL(/login/);
  await turnTo(course, '7');
  await page.getByRole('button', { name: 'Done', exact: true }).click();
  await expect(page.getByText('no longer signed in')).toBeVisible();
  expect(await leftOnDevice(page, 'cmi.')).not.toEqual([]);
  await signIn(tab, 'learner');
  // Read through the other tab, which shares the storage, and polled because sending takes a
  // moment.
  await expect.poll(() => leftOnDevice(tab, 'cmi.')).toEqual([]);
});

test('the start of a course joins the path that led there, also after a sign-in anew and a reload, but none by a link from a mail', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  const mailed = await page.context().newPage();
  const joined = () => world.journal.filter(({ path }) => path.endsWith('Catalogue/Enroll'));
  await page.goto('/b2b/catalogue/learningpath');
  await page.locator('app-learner-list strong', { hasText: 'Pilot boat' }).click();
  await page.locator('.steps strong', { hasText: 'Phishing' }).click();
  await expect(page.locator('app-coursedetails h1')).toBeVisible();

  // The same address, but opened directly and not by way of the path, so playing the course
  // mustn't enrol the learner.
  await mailed.goto(page.url());
  await playInPage(mailed);
  expect(joined()).toEqual([]);
  await mailed.close();

  await signIn(await page.context().newPage(), 'learner');
  // The page has to remember the path through both the new sign-in and this reload, as only the
  // start of the course enrols.
  await page.reload();
  await page.locator('app-coursedetails .page-head button').click();
  await expect.poll(joined).not.toEqual([]);
});
