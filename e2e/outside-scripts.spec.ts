/*
 * Bundles the loaders of outside scripts, puts them on a page of the demo server, and compares
 * what the loaded scripts send with the server's journal.
 */
import { expect } from '@playwright/test';
import { build } from 'esbuild';
import { test } from './test';

test('scripts of outside services load once and report what they are told', async ({
  page,
  world,
}) => {
  // The entry only copies the module's exports to window, where page.evaluate can call them. The
  // bundle stays in memory.
  const { outputFiles } = await build({
    stdin: {
      contents: `import * as scripts from './launch/page-scripts'; Object.assign(window, scripts);`,
      resolveDir: '.',
    },
    bundle: true,
    write: false,
  });
  await page.goto('/toppage.aspx');
  await page.addScriptTag({ content: outputFiles[0]?.text ?? '' });
  await page.context().grantPermissions(['notifications']);

  const playerId = await page.evaluate(async () => {
    await window.loadGAScript?.(2);
    // The second call must not add another tag, or the count of scripts with a src would pass
    // three.
    await window.loadGAScript?.(2);
    window.ganalytics?.('create', 'UA-1', 'auto');
    const tagManager = window.loadGTMScript?.('TM-1');
    window.dataLayer?.push({ event: 'early' });
    await tagManager;
    window.dataLayer?.push({ event: 'late' });
    const push = await window.loadPushSdk?.();
    return push?.start('app-1');
  });

  expect(playerId).toMatch(/^[\da-f-]{36}$/);
  await expect(page.locator('script[src]')).toHaveCount(3);
  // What the scripts have sent, sorted, since they send side by side.
  const told = () =>
    world.journal
      .map(({ path, body }) => path + JSON.stringify(body).replace(/\d{13}/, 'now'))
      .sort();
  // The value of gtm.start is a time in milliseconds, thirteen digits that told replaces with now
  // to make it comparable.
  await expect
    .poll(told)
    .toEqual([
      '/analytics["create","UA-1","auto"]',
      '/push{"appId":"app-1"}',
      '/tag-manager{"container":"TM-1","entry":{"event":"early"}}',
      '/tag-manager{"container":"TM-1","entry":{"event":"gtm.js","gtm.start":now}}',
      '/tag-manager{"container":"TM-1","entry":{"event":"late"}}',
    ]);
});
