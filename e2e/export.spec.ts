/*
 * Ticks two banners in a filtered list, exports them, and reads the downloaded workbook as a zip
 * archive to compare its shared strings with the list.
 */
import { expect } from '@playwright/test';
import { TextWriter, Uint8ArrayReader, ZipReader } from '@zip.js/zip.js';
import { readFile } from 'node:fs/promises';
import { test } from './test';

test('writes the ticked rows of a list into a workbook, in their order', async ({ signedInAs }) => {
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/700/modifydeletebanner');
  await page.getByRole('button', { name: 'Status' }).click();
  // Ticked in the reverse of the order expected below, so a workbook in the order of the ticks
  // would fail.
  for (const name of ['Mind the cones', 'Secure every load']) {
    await page.getByRole('checkbox', { name }).check();
  }
  // Waits from before the click, since a download that starts at once would otherwise be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export' }).click();

  const file = await download;
  expect(file.suggestedFilename()).toBe('Banners.xlsx');
  const zip = new ZipReader(new Uint8ArrayReader(await readFile(await file.path())), {
    strictness: 'tolerant',
  });
  const strings = (await zip.getEntries()).find(({ filename }) =>
    filename.endsWith('sharedStrings.xml'),
  );
  // Without such an entry the text stays empty, and the comparison of the headings fails.
  const xml = strings && !strings.directory ? await strings.getData(new TextWriter()) : '';
  const texts = [...xml.matchAll(/<t[^>]*>([^<]*)/g)].map(([, text]) => text);
  expect(texts.slice(0, 4)).toEqual(['Banner', 'Languages', 'For everybody', 'Status']);
  expect(texts.filter((text) => /cones|load|crane/i.test(text ?? ''))).toEqual([
    'Secure every load',
    'Mind the cones',
  ]);
  await expect(page.getByText('ticked')).toHaveCount(0);
});
