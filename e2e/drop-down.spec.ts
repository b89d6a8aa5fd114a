import { expect } from '@playwright/test';
import { test } from './test';

test('takes a choice by a click on its words', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/communication/suppression');
  const field = page.getByRole('combobox', { name: 'Mail domain' });
  await field.click();
  await page.getByText('mail.harbour.example').click(); // not its box: words take no focus
  await expect(field).toHaveText('mail.harbour.example');
});

test('asks for choices that failed without calling the field empty', async ({
  signedInAs,
  world,
}) => {
  world.faults.push({ path: 'Admin/MasterManagement/Language', times: 1, status: 500, delay: 0 });
  const page = await signedInAs('admin');
  await page.goto('/admin/addmodifylibrary');
  await page.locator('#content').getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('combobox', { name: 'Language' })).toBeEnabled();
  await expect(page.getByText('Please Select Language')).toHaveCount(0);
});
