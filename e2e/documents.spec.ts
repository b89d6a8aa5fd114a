import { expect } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { test } from './test';

test('a certificate can be read on a phone, whose frames show no PDF', async ({
  signedInAs,
  world,
}) => {
  const { person } = accountOf(world, 'b2b', 'learner');
  attemptsOf(tenantOf(world, 'b2b')).set(`${person.id} 105`, {
    ...{ communicationID: 1, status: 'Completed', score: 90, attempts: 1, values: {} },
    ...{ lastAccessed: '06/01/2026', completed: '06/01/2026' },
  });
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn?phone=android');
  await page.getByRole('button', { name: 'Close' }).click(); // what the app may do on the phone
  for (const name of ['Terminal safety', 'Emergencies', 'Fire', 'Fire extinguishers']) {
    await page.locator('app-learner-list:visible strong', { hasText: name }).first().click();
  }
  await page.getByRole('button', { name: 'Show the certificate' }).click();

  const shown = page.locator('dialog canvas');
  await expect(shown).toContainText('Ana Lindqvist has completed Fire extinguishers');
  const isDrawn = () =>
    shown.evaluate((canvas: HTMLCanvasElement) => {
      const drawn = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height);
      return drawn?.data.some((value, i) => i % 4 === 0 && value < 50);
    });
  await expect.poll(isDrawn).toBe(true);
});

test('the copy of a document is made when its viewer has arrived', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  const order: string[] = [];
  await page.context().route(/worker-.*\.js/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    order.push('viewer');
    await route.continue();
  });
  page.on('request', (request) => {
    if (request.url().includes('v1/Document/View')) order.push('copy');
  });
  await page.goto('/b2b/library');
  await page.getByRole('button', { name: 'Signals for crane drivers Every' }).click();
  await expect(page.locator('dialog canvas').first()).toBeVisible();
  expect(order.slice(0, 2)).toEqual(['viewer', 'copy']);
});
