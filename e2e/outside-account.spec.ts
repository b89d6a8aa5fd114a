/*
 * Drives a sign-in that runs in a popup and checks that the page which opened it ends up at
 * /b2b/index.
 */
import { expect } from '@playwright/test';
import { demoPassword } from '#demo-server/demo-accounts';
import { test } from './test';

test('an account of another service signs in through its own window', async ({ signedInAs }) => {
  const page = await signedInAs(undefined, 'external');
  await page.goto('/login');
  // Listening starts before the click, so that a popup that opens at once isn't missed.
  const opened = page.waitForEvent('popup');
  await page.getByRole('button', { name: 'Sign in with LinkedIn' }).click();
  const popUp = await opened;
  await popUp.getByLabel('E-mail address').fill('ana@mail.example');
  await popUp.getByLabel('Password').fill(demoPassword);
  const closed = popUp.waitForEvent('close');
  await popUp.getByRole('button', { name: 'Sign in' }).click();
  await closed;
  await expect(page).toHaveURL(/\/b2b\/index$/);
});
