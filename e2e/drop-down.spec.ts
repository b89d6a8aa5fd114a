/*
 * Checks in a browser how a choice list on the admin pages takes a choice: by a click on words, by
 * keyboard, and after the request for its choices has failed once.
 */
import { expect } from '@playwright/test';
import { test } from './test';

test('takes a choice by a click on its words', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/communication/suppression');
  const field = page.getByRole('combobox', { name: 'Mail domain' });
  await field.click();
  // Not its box, since words don't take the focus.
  await page.getByText('mail.harbour.example').click();
  await expect(field).toHaveText('mail.harbour.example');
});

test('asks for choices that failed without calling the field empty', async ({
  signedInAs,
  world,
}) => {
  // The fault has to be in place before the page opens and asks for its languages. With `times: 1`
  // the request after "Try again" gets through, which the enabled field shows.
  world.faults.push({ path: 'Admin/MasterManagement/Language', times: 1, status: 500, delay: 0 });
  const page = await signedInAs('admin');
  await page.goto('/admin/addmodifylibrary');
  await page.locator('#content').getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('combobox', { name: 'Language' })).toBeEnabled();
  await expect(page.getByText('Please Select Language')).toHaveCount(0);
});

test('takes a choice by keyboard only when asked to', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/addmodifylibrary');
  const field = page.getByRole('combobox', { name: 'Language' });
  const list = page.getByRole('dialog', { name: 'Language' });
  // Opens the list from the field, and waits until its search box has the focus. Keys pressed
  // sooner would go to the field.
  const walk = async (...keys: string[]) => {
    await field.press('ArrowDown');
    await expect(list.getByRole('searchbox')).toBeFocused();
    for (const key of keys) await page.keyboard.press(key);
  };
  const none = 'Select Language';
  await expect(field).toHaveText(none);
  // Browsers would choose the next radio button by an arrow.
  await walk('ArrowDown', 'ArrowDown', 'ArrowRight');
  await expect(list).toBeVisible();
  await expect(field).toHaveText(none);
  await page.keyboard.press('Space');
  await expect(list).toBeHidden();
  await expect(field).not.toHaveText(none);
  const chosen = await field.innerText();

  // Two steps down lead to the same entry as before. Choosing it again has to close the list and
  // keep the text.
  await walk('ArrowDown', 'ArrowDown', 'Space'); // browsers would leave a chosen one alone
  await expect(list).toBeHidden();
  await expect(field).toHaveText(chosen);
});
