import { expect, type Page } from '@playwright/test';
import { encryptText } from '#protocol/signing/encryption';
import { test } from './test';

const address = (id: number) =>
  `/launchassessment;assessmentID=${encodeURIComponent(encryptText(String(id)))}`;

function attemptsIn(page: Page): string[] {
  const counted: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('Assess/Attempts')) counted.push(request.url());
  });
  return counted;
}

test('a reload of the result begins no other attempt', async ({ signedInAs }) => {
  const page = await signedInAs('learner', 'b2b');
  const attempts = attemptsIn(page);
  await page.goto(address(62));
  await page.getByRole('button', { name: 'Hand in' }).click();
  await page.getByRole('button', { name: 'Hand in all the same' }).click();
  await expect(page.getByText('Your result has arrived')).toBeVisible();

  await page.reload();
  await expect(page.getByText('This attempt is over')).toBeVisible();
  expect(attempts).toHaveLength(1);
});

test('an attempt goes on after a reload though local storage had no room for it', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner', 'b2b');
  const attempts = attemptsIn(page);
  await page.addInitScript(() => {
    const store = Storage.prototype.setItem.bind(localStorage);
    Storage.prototype.setItem = (key, value) => {
      if (key.endsWith('/65/quiz')) throw new DOMException('full', 'QuotaExceededError');
      store(key, value);
    };
  });
  await page.goto(address(65));
  const question = page.locator('.question').first();
  const text = await question.innerText();
  await expect(page.getByText('short of room')).toBeVisible();

  await page.reload();
  await expect(question).toHaveText(text, { useInnerText: true });
  expect(attempts).toHaveLength(1);
});
