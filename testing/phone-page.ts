import { type Page, test as base } from '@playwright/test';
import { build } from 'esbuild';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Device } from '#core/device/device';
import type { DeviceTable } from '#core/device/device-table';
import { NativePhone } from './native-phone';

declare global {
  interface Window {
    phone: Device;
    Table: typeof DeviceTable;
  }
}

/**
 * The files that the server offers for download, by path. For a number only half of so many bytes
 * arrives.
 */
type Offer = Readonly<Record<string, string | Uint8Array | number>>;

const page =
  '<!doctype html><title>Phone</title><body><script type="module" src="/stdin.js"></script>';
const script = `
  import { loadDevice } from '#core/device/load-device';
  import { DeviceTable } from '#core/device/device-table';
  localStorage.setItem('simulatedPhone', 'android');
  Object.assign(window, { phone: await loadDevice(), Table: DeviceTable });`;

/** A test with an empty page on a phone, and a server for its downloads. */
export const test = base.extend<{ offer: Offer; isNative: boolean }>({
  offer: [{}, { option: true }],
  /** Whether the page runs in the phone app's shell; otherwise the browser simulates a phone. */
  isNative: [false, { option: true }],
  baseURL: async ({ offer }, use) => {
    const offered: Offer = { '/': page, ...(await phoneScripts()), ...offer };
    const server = createServer(({ url = '' }, response) => {
      const body = offered[url] ?? '';
      const isCut = typeof body === 'number';
      response.writeHead(url in offered ? 200 : 404, {
        'content-type': url.endsWith('.js') ? 'text/javascript' : 'text/html',
        'content-length': isCut ? body : Buffer.byteLength(body),
      });
      if (isCut) response.write('x'.repeat(body / 2), () => response.destroy());
      else response.end(body);
    });
    await once(server.listen(0, '127.0.0.1'), 'listening');
    await use(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);
    server.close();
  },
  page: async ({ baseURL, isNative, page }, use) => {
    const native = isNative ? await NativePhone.behind(page) : undefined;
    if (native) await liveInApp(page, String(baseURL));
    await page.goto(native ? 'https://localhost/' : '/');
    await page.waitForFunction(() => 'phone' in window);
    await use(page);
    await native?.close();
  },
});

/** Gives the page the phone app's origin, and names the server of its downloads. */
async function liveInApp(page: Page, server: string): Promise<void> {
  const settings = JSON.stringify({ appDomainbaseURL: server });
  await page.addInitScript(`globalThis.BUILD_SETTINGS = ${settings}`);
  await page.context().route('https://localhost/**', async (route) => {
    const { pathname } = new URL(route.request().url());
    await route.fulfill({ response: await route.fetch({ url: server + pathname }) });
  });
}

async function phoneScripts(): Promise<Offer> {
  const { outputFiles } = await build({
    stdin: { contents: script, resolveDir: '.' },
    bundle: true,
    splitting: true,
    format: 'esm',
    outdir: '/',
    write: false,
  });
  const worker = readFileSync('public/device-files.js');
  return Object.fromEntries([
    ['/device-files.js', worker],
    ...outputFiles.map(({ path, contents }) => [path, contents] as const),
  ]);
}
