/*
 * Checks that text typed into a dialog survives Escape, a reload and failed saves, and that the
 * focus comes back afterwards. The test is one continuous story: the dialog opened at the start
 * has to stay until the question is answered with Leave.
 */
import { expect } from '@playwright/test';
import { rightsManagement } from '#protocol/users/paths';
import { tenantOf } from '#testing/signed-calls';
import { giveSmallMenu } from '#testing/small-menu';
import { test } from './test';

test('a half filled dialog stays, however often somebody presses Escape or reloads', async ({
  signedInAs,
  world,
}) => {
  giveSmallMenu(tenantOf(world, 'b2b'));
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/107');
  await page.getByRole('button', { name: 'New entry' }).first().click();
  const name = page.getByLabel('Name', { exact: true });
  await name.pressSequentially('Archive');
  const question = page.getByRole('alertdialog');

  // In each round the first Escape brings up the question, and the second closes the question but
  // not the dialog. One round wouldn't do, as browsers may close a modal dialog on a repeated
  // Escape even if the page held back an earlier one.
  for (let time = 0; time < 4; time++) {
    await page.keyboard.press('Escape');
    await expect(question).toContainText('isn’t saved');
    await page.keyboard.press('Escape');
    await expect(question).toBeHidden();
    await expect(name).toHaveValue('Archive');
  }

  const asked = page.waitForEvent('dialog');
  // The timer lets evaluate return before the reload begins, so the call doesn't hang on the
  // browser's question.
  await page.evaluate(() => setTimeout(() => location.reload()));
  await (await asked).dismiss();
  await expect(name).toHaveValue('Archive');

  const path = rightsManagement.MenuStructureOperation;
  world.faults.push({ path, times: 1, status: 500, delay: 0 });
  const refused = page.locator('dialog .late');
  await name.press('Enter');
  await expect(refused).toContainText('went wrong');
  await expect(name).toBeFocused(); // it was closed for a moment
  // The first fault was for one request, so the second save needs its own.
  world.faults.push({ path, times: 1, status: 500, delay: 0 });
  const save = page.getByRole('button', { name: 'Save' });
  await save.press('Enter');
  await expect(refused).toContainText('went wrong');
  await expect(save).toBeFocused(); // it was locked meanwhile

  await page.keyboard.press('Escape');
  await question.getByRole('button', { name: 'Leave' }).click();
  await expect(name).toBeHidden();
  // Once the dialog is gone, the focus is back on the button that opened it.
  await expect(page.getByRole('button', { name: 'New entry' }).first()).toBeFocused();
});
