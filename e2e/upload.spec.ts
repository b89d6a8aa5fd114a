/*
 * Saves a menu entry with a large icon twice through the admin page: the first upload is held back
 * and cancelled, the second goes through. The faults in the shared world steer the server between
 * the two.
 */
import { expect } from '@playwright/test';
import { test } from './test';

test('a large upload shows how far it is, can be stopped, and sent again', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/107');
  await page.getByRole('button', { name: 'New entry' }).click();
  // A tiny picture padded with 3,000,000 spaces, so about 3 MB travel and progress can be seen.
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg"/>${' '.repeat(3_000_000)}`;
  const icon = { name: 'flag.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(drawing) };
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Name').fill('Signals');
  await dialog.locator('[type=file]').setInputFiles(icon);
  await expect(dialog).toContainText('flag.svg');

  // One request is held for a minute before it fails with 500, which leaves time to press Cancel.
  world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 500, delay: 60_000 });
  await dialog.getByRole('button', { name: 'Save' }).click();
  // "0%" doesn't match, "7%" and "40%" do.
  await expect(dialog).toContainText(/[1-9]\d*%/);
  await dialog.locator('app-file-field').getByRole('button', { name: 'Cancel' }).click();
  await expect(dialog).toContainText('The upload was cancelled.');

  world.faults.length = 0; // the fault may still wait if the server heard of the request too late
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog).toBeHidden();
  // The entry stands at the end of a long list.
  await page.getByLabel('Search here: Menu entry').fill('Signals');
  await expect(page.getByRole('button', { name: 'Signals', exact: true })).toBeVisible();
});
