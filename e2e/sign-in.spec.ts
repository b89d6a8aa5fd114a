import { expect } from '@playwright/test';
import { demoPassword } from '#demo-server/demo-accounts';
import { test } from './test';

test.use({ serviceWorkers: 'block' });

test('ends an attempt that the server never answers', async ({ page }) => {
  await page.clock.install();
  await page.goto('/login');
  await page.getByLabel('Username / Email ID').fill('learner');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  let isAsked = false;
  await page.route(/\/User\/Signin/, () => (isAsked = true));
  await page.keyboard.press('Enter');
  await expect.poll(() => isAsked).toBe(true);
  await page.clock.fastForward(60_000);
  await expect(page.getByRole('alert')).toContainText('the learning service cannot be reached');

  await page.unroute(/\/User\/Signin/);
  await page.getByRole('button', { name: 'Sign in', exact: true }).click();
  await expect(page).toHaveURL(/\/b2b\/index/);
});
