import { expect } from '@playwright/test';
import { test } from './test';

test('lets the keyboard along its tools, into the text and out again', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/1/newsandannouncement');
  const text = page.frameLocator('app-rich-text iframe').locator('body');
  const styles = page.getByRole('combobox', { name: 'Paragraph' });
  await styles.focus();
  await page.keyboard.press('Tab');
  await page.keyboard.type('High water');
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('ArrowRight');
  await expect(page.getByRole('button', { name: 'Bold' })).toBeFocused();
  await expect(text).toHaveText('High water');

  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('textbox', { name: 'Link' })).toBeFocused();
  await expect(text).toHaveText('High water');
});
