import { type Browser, chromium, type Page } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { createServer, request as ask, type RequestListener, type Server } from 'node:http';
import { createSecureServer, type Http2SecureServer } from 'node:http2';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { brotliCompressSync } from 'node:zlib';
import sirv from 'sirv';
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { serve } from '#demo-server/serve';
import { splashesOf } from '#demo-server/subjects/content/splash';
import { touredOf } from '#demo-server/subjects/home/tours';
import { findChromium } from '#tools/find-chromium';

/**
 * Measures the client on a slow phone's network and processor: how much later than a bare Angular
 * page the sign-in can be typed into; how long the way to the home page takes beside its bare
 * requests; and the first visit to a menu entry beside the second. What is compared is measured in
 * turn, so that a busy machine slows both.
 */
const rounds = Number(process.argv[2] ?? 9);
const network = { offline: false, latency: 150, downloadThroughput: 200_000 } as const;
const processorIsSlowerBy = 4;

const bare = {
  'angular.json': JSON.stringify({
    version: 1,
    projects: {
      bare: {
        projectType: 'application',
        root: '',
        architect: {
          build: {
            builder: '@angular/build:application',
            options: { browser: 'main.ts', index: 'index.html', tsConfig: 'tsconfig.json' },
          },
        },
      },
    },
  }),
  'tsconfig.json':
    '{ "compilerOptions": { "target": "ES2022", "module": "preserve" }, "files": ["main.ts"] }',
  'index.html':
    '<!doctype html><html><head><base href="/" /></head><body><app-root></app-root></body></html>',
  'main.ts': `
import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, RouterOutlet } from '@angular/router';

@Component({ selector: 'app-page', template: '<input />' })
class Page {}

@Component({ selector: 'app-root', template: '<router-outlet />', imports: [RouterOutlet] })
class Root {}

void bootstrapApplication(Root, { providers: [provideRouter([{ path: '**', component: Page }])] });
`,
};

/** Builds the bare page and answers where its files lie. */
function buildBare(folder: string): string {
  symlinkSync(resolve('node_modules'), join(folder, 'node_modules'));
  for (const [name, content] of Object.entries(bare)) writeFileSync(join(folder, name), content);
  mkdirSync(join(folder, 'dist'));
  execFileSync('ng', ['build', '--output-path', 'dist'], { cwd: folder });
  return join(folder, 'dist/browser');
}

async function listen(server: Server | Http2SecureServer): Promise<number> {
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return (server.address() as AddressInfo).port;
}

/** A server that speaks HTTP/2, as real ones do. Browsers want a certificate for that. */
function secureServer(folder: string, handle: RequestListener): Http2SecureServer {
  const [key, cert] = [join(folder, 'key.pem'), join(folder, 'cert.pem')];
  const kind = ['-newkey', 'ec', '-pkeyopt', 'ec_paramgen_curve:prime256v1', '-nodes'];
  const files = ['-subj', '/CN=speed', '-keyout', key, '-out', cert];
  execFileSync('openssl', ['req', '-x509', ...kind, ...files], { stdio: 'ignore' });
  const options = { key: readFileSync(key), cert: readFileSync(cert) };
  return createSecureServer(options, handle as unknown as Parameters<typeof createSecureServer>[1]);
}

/** Passes on the replies of the server at this port in Brotli, as real servers do. */
function inBrotli(port: number): RequestListener {
  const known = new Map<string, Buffer>();
  return (request, response) => {
    const { method, url: path = '/' } = request;
    const named = Object.entries(request.headers).filter(([name]) => !name.startsWith(':'));
    const headers = {
      ...Object.fromEntries(named),
      host: request.headers.host ?? String(request.headers[':authority']),
      'x-forwarded-proto': 'https',
    };
    const asked = ask({ host: '127.0.0.1', port, method, path, headers }, (reply) => {
      void buffer(reply).then((body) => {
        const isFile = !path.startsWith('/api/');
        const small = (isFile && known.get(path)) || brotliCompressSync(body);
        if (isFile) known.set(path, small);
        const type = reply.headers['content-type'] ?? 'text/plain';
        response.writeHead(reply.statusCode ?? 500, {
          'content-type': type,
          'content-encoding': 'br',
        });
        response.end(small);
      });
    });
    asked.on('error', () => response.destroy());
    request.pipe(asked);
  };
}

/** A page in a browser that has never been here. */
async function newVisit(browser: Browser): Promise<Page> {
  const visit = await browser.newContext({ serviceWorkers: 'block', ignoreHTTPSErrors: true });
  const page = await visit.newPage();
  const tools = await visit.newCDPSession(page);
  await tools.send('Network.emulateNetworkConditions', { ...network, uploadThroughput: 100_000 });
  await tools.send('Emulation.setCPUThrottlingRate', { rate: processorIsSlowerBy });
  return page;
}

/** Milliseconds until one can type into the page. */
async function timeToType(page: Page, address: string): Promise<number> {
  await page.goto(address, { waitUntil: 'commit' });
  const time = await page.waitForFunction(
    `document.querySelector('input')?.checkVisibility({ visibilityProperty: true }) && performance.now()`,
    undefined,
    { timeout: 120_000 },
  );
  return Number(await time.jsonValue());
}

/** Milliseconds from the press on "Sign in" to a home page with its courses, and all files it took. */
async function timeToHome(page: Page): Promise<readonly [time: number, files: readonly string[]]> {
  const files = new Set<string>();
  page.on('request', (request) => {
    if (request.url().includes('/chunk-')) files.add(request.url());
  });
  await page.getByLabel('Username').fill('learner');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.waitForTimeout(5000); // long enough for code to load ahead while somebody types
  const start = performance.now();
  await page.keyboard.press('Enter');
  await page.getByText('Recently assigned').waitFor();
  return [performance.now() - start, [...files]];
}

/**
 * Milliseconds for what the home page needs at least: a request, its files at once, another
 * request.
 */
function timeOfFiles(page: Page, files: readonly string[]): Promise<number> {
  const fetchAll = `(async () => {
    const load = async (address) => (await fetch(address, { cache: 'no-store' })).arrayBuffer();
    const start = performance.now();
    await load('/api/');
    await Promise.all(${JSON.stringify(files)}.map(load));
    await load('/api/');
    return performance.now() - start;
  })()`;
  return page.evaluate<number>(fetchAll);
}

/** Milliseconds from the press on an entry of the menu to its address, then back home. */
async function timeToOpen(page: Page, entry: string): Promise<number> {
  const link = page.locator(`#divMenuList a[href$="/${entry}"]`);
  const home = page.locator('#divMenuList a').first();
  const start = performance.now();
  await link.click();
  await page.waitForURL(`**/${entry}`);
  const time = performance.now() - start;
  await home.click();
  await page.getByText('Recently assigned').waitFor();
  return time;
}

const median = (times: readonly number[]) =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

function tell(
  name: string,
  times: readonly number[],
  than: string,
  least: readonly number[],
): void {
  const [one, other] = [median(times), median(least)];
  const share = (one / other).toFixed(2);
  console.log(`${one.toFixed().padStart(6)} ms  ${name}`);
  console.log(`${other.toFixed().padStart(6)} ms  ${than}: ${share} times as long\n`);
}

const folder = mkdtempSync(join(tmpdir(), 'bare-page-'));
const servers: (Server | Http2SecureServer)[] = [];
try {
  const bareFiles = sirv(buildBare(folder), { single: true });
  const plain = createServer((request, response) => {
    bareFiles(request, response);
  });
  const world = newWorld();
  for (const tenant of world.tenants) {
    tenant.settings['rbtRequestMode'] = 'HTTPS';
    // Nothing lies over the home page.
    touredOf(tenant).add('learner');
    splashesOf(tenant).splice(0);
  }
  const demo = await serve(world, 0);
  const first = secureServer(folder, inBrotli(await listen(plain)));
  const second = secureServer(folder, inBrotli(demo.port));
  servers.push(plain, first, second);
  const bareAddress = `https://127.0.0.1:${await listen(first)}`;
  const address = `https://127.0.0.1:${await listen(second)}`;
  const browser = await chromium.launch({ executablePath: findChromium() });
  const times = { bare: [], signIn: [], files: [], home: [], again: [], entry: [] } as Record<
    'bare' | 'signIn' | 'files' | 'home' | 'again' | 'entry',
    number[]
  >;
  for (let round = 0; round < rounds; round++) {
    const barePage = await newVisit(browser);
    times.bare.push(await timeToType(barePage, bareAddress));
    await barePage.context().close();
    const page = await newVisit(browser);
    times.signIn.push(await timeToType(page, `${address}/login`));
    const [time, files] = await timeToHome(page);
    times.home.push(time);
    await page.waitForTimeout(10_000); // somebody looks at his home page
    for (const entry of ['elearn', 'learningpath', 'assess', 'library']) {
      times.entry.push(await timeToOpen(page, entry));
      times.again.push(await timeToOpen(page, entry));
    }
    times.files.push(await timeOfFiles(page, files));
    await page.context().close();
  }
  await browser.close();
  demo.close();
  tell('until one can type at the sign-in', times.signIn, 'on a bare page', times.bare);
  tell('from the sign-in to the home page', times.home, 'its files alone', times.files);
  tell('the first press on a menu entry', times.entry, 'the second', times.again);
} finally {
  for (const server of servers) server.close();
  rmSync(folder, { recursive: true });
}
