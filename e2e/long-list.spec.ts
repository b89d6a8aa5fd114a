/*
 * Checks that a long list draws a part of its rows at first and the rest as one scrolls.
 */
import { expect } from '@playwright/test';
import { test } from './test';

test('draws a long list as far as people see, and all of it in the end', async ({ signedInAs }) => {
  const page = await signedInAs('viewer'); // he has more than 500 paths
  await page.goto('/b2b/learningpath');
  const cards = page.locator('.learner-list > li');
  await cards.first().waitFor();
  expect(await cards.count()).toBeLessThan(200);
  // Each try scrolls to the last card drawn so far, which makes the list draw more, until the
  // count passes 500.
  await expect(async () => {
    await cards.last().scrollIntoViewIfNeeded();
    expect(await cards.count()).toBeGreaterThan(500);
  }).toPass({ intervals: [50] });
});
