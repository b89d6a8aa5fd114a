/*
 * Runs Chromium as a process of its own and drives it over the DevTools protocol, so that a test
 * can end it abruptly and start another on the same folder, which then finds what the first had
 * stored.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { chromium, expect } from '@playwright/test';
import { findChromium } from '#tools/find-chromium';
import type { DemoServer } from './test';

/** Starts a browser that keeps its files in a folder, and can be killed. */
export async function startBrowser(server: DemoServer, folder: string, user = 'learner') {
  const told = join(folder, 'DevToolsActivePort');
  // A file left by an earlier run would satisfy the poll below at once, with a port on which
  // nobody listens any more.
  rmSync(told, { force: true });
  const options = ['--headless=new', '--no-sandbox', '--remote-debugging-port=0'];
  const chrome = spawn(findChromium(), [...options, `--user-data-dir=${folder}`, 'about:blank'], {
    stdio: 'ignore',
  });
  const kill = async () => {
    // False means that no signal was sent, as when the process has already ended; waiting for its
    // exit could then hang.
    if (chrome.kill('SIGKILL')) await once(chrome, 'exit');
  };
  await expect
    .poll(() => (existsSync(told) ? readFileSync(told, 'utf8') : ''), { timeout: 90_000 })
    .toContain('/devtools/');
  // The port is on the first line and the path on the second, so dropping the line break joins
  // them: 9222 and /devtools/browser/x become 9222/devtools/browser/x.
  const address = `ws://127.0.0.1:${readFileSync(told, 'utf8').replace('\n', '')}`;
  const page = await (await chromium.connectOverCDP(address)).contexts()[0]?.newPage();
  if (!page) throw new Error('The browser shows no page');
  // Runs before the page's own scripts, so the app finds the stored sign-in when it starts. Pages
  // such as about:blank are passed over, as they have no local storage.
  await page.addInitScript((stored) => {
    if (location.protocol !== 'http:') return;
    Object.assign(localStorage, stored, { closeTime: String(new Date()) });
  }, server.storedFor(user));
  await page.goto(`${server.addressOf('b2b')}/b2b/elearn`);
  return { page, kill };
}
