import { expect } from '@playwright/test';
import { test } from './test';

test('a large upload shows how far it is, can be stopped, and sent again', async ({
  signedInAs,
  world,
}) => {
  const arrived = () => world.journal.filter(({ path }) => path.includes('SaveFile')).length;
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/107');
  await page.getByRole('button', { name: 'New entry' }).click();
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg"/>${' '.repeat(4_000_000)}`;
  const icon = { name: 'flag.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(drawing) };
  const dialog = page.getByRole('dialog');
  await dialog.getByLabel('Name').fill('Signals');
  await dialog.locator('[type=file]').setInputFiles(icon);
  await expect(dialog).toContainText('flag.svg');

  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog).toContainText(/[1-9]\d?%/);
  await dialog.locator('app-file-field').getByRole('button', { name: 'Cancel' }).click();
  await expect(dialog).toContainText('The upload was cancelled.');
  expect(arrived()).toBe(0);

  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog).toBeHidden();
  expect(arrived()).toBe(1);
});
