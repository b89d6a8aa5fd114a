/*
 * Drives the rich text editor of the administration in a real browser, as an administrator. The
 * text is the body of an iframe inside app-rich-text, so the tests reach it through a frame
 * locator, while tools, language list and buttons belong to the page around it. After the first
 * test, which is about moving the focus, the others open the layout LETTER, change its text and
 * then save or cancel.
 */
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
  // The arrow moves on within the tools, from the style list to Bold. If the key still went to the
  // text, Bold would not have the focus.
  await page.keyboard.press('ArrowRight');
  await expect(page.getByRole('button', { name: 'Bold' })).toBeFocused();
  await expect(text).toHaveText('High water');

  // From Bold, the first Tab enters the text and the second leaves it for the Link field.
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('textbox', { name: 'Link' })).toBeFocused();
  await expect(text).toHaveText('High water');
});

test('takes what is typed where a refused form has led', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/1/communication/templatelayouts');
  await page.getByRole('button', { name: 'LETTER', exact: true }).click();
  const language = page.getByRole('combobox', { name: 'Language' });
  const text = page.frameLocator('app-rich-text iframe').locator('body');
  await language.selectOption({ index: 4 });
  await text.fill('');
  await expect(page.getByText('Languages without a text: 1')).toBeVisible();
  // Saving starts from another language, so the refused form itself has to lead back to index 4,
  // the emptied one.
  await language.selectOption({ index: 0 });
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(language).toHaveJSProperty('selectedIndex', 4);
  await expect(page.locator('app-rich-text iframe.focused')).toBeVisible();
  // Nothing is clicked first: the keys go wherever the focus is, which must be the text.
  await page.keyboard.type('Bye');
  await expect(text).toHaveText('Bye');
});

test('asks before it loses a text in which alone somebody has written', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/1/communication/templatelayouts');
  await page.getByRole('button', { name: 'LETTER', exact: true }).click();
  const text = page.frameLocator('app-rich-text iframe').locator('body');
  await text.press('End');
  await page.keyboard.type('Bye');
  await expect(text).toContainText('Bye');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByRole('alertdialog')).toContainText('isn’t saved');
});

test('asks nothing when all is taken back, in whichever language', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/1/communication/templatelayouts');
  const layout = page.getByRole('button', { name: 'LETTER', exact: true });
  await layout.click();
  const language = page.getByRole('combobox', { name: 'Language' });
  const text = page.frameLocator('app-rich-text iframe').locator('body');
  const greeting = (await text.innerText()).trim();
  await text.press('Control+End');
  await page.keyboard.type('Bye');
  await expect(text).toContainText('Bye');
  const own = await language.inputValue();
  await language.selectOption({ index: 4 });
  // Waits until the other language's text is shown, before the way back is tried.
  await expect(text).not.toContainText('Bye');
  await language.selectOption(own);
  await expect(text).toContainText('Bye');
  await text.press('Control+End');
  // Deletes back over the typed word in one stroke, which should leave the greeting read at the
  // start.
  await page.keyboard.press('Control+Backspace');
  await expect.poll(async () => (await text.innerText()).trim()).toBe(greeting);
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(layout).toBeVisible();
});
