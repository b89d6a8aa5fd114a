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
