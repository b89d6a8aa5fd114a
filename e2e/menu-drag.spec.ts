/*
 * Drags entries of the menu with the mouse and compares the whole tree before and after. A row is
 * written as its level and name, so "3 Users" below "2 Archive" means that Users lies in that
 * folder.
 */
import { expect } from '@playwright/test';
import { common } from '#protocol/tenant-settings/paths';
import { tenantOf } from '#testing/signed-calls';
import { giveSmallMenu } from '#testing/small-menu';
import { test } from './test';

test('entries of the menu are dragged into folders, but not into pages or themselves', async ({
  signedInAs,
  world,
}) => {
  giveSmallMenu(tenantOf(world, 'b2b'));
  const page = await signedInAs('admin');
  await page.goto('/admin/subpagelist/107');
  const rows = page.locator('[data-id]');
  const row = (name: string) => rows.filter({ hasText: name }).first();
  // The height within the target row decides what a drop means: at 20 the entry goes into the row,
  // at 4 it lands in front of it.
  const drag = (name: string, to: string, y: number) =>
    row(name).dragTo(row(to), { targetPosition: { x: 200, y } });
  const names = () =>
    rows.evaluateAll((all) => all.map((one) => `${one.ariaLevel} ${one.textContent.trim()}`));
  await expect(rows).toHaveCount(10);
  const before = await names();

  // Home page is a page and lies below Tenant itself, so this drop must change nothing.
  await drag('Tenant', 'Home page', 20);
  expect(await names()).toEqual(before);
  // The waiting starts before the drag, or a quick reply could be missed.
  const isStored = page.waitForResponse((reply) => reply.url().includes(common.adminModule));
  await drag('Users', 'Archive', 20);
  await isStored;
  await drag('Banners', 'Rights profiles', 4);

  const after = [
    '1 Tenant',
    '2 Banners',
    '2 Rights profiles',
    '2 New rights profile',
    '2 Menu',
    '2 Modules of other tenants',
    '2 Sample page',
    '2 Home page',
    '2 Archive',
    '3 Users',
  ];
  await expect.poll(names).toEqual(after);
});
