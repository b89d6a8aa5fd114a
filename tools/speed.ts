import { type Browser, chromium } from '@playwright/test';
import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { createServer, get, type RequestListener, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { brotliCompressSync } from 'node:zlib';
import sirv from 'sirv';
import { newWorld } from '#demo-server/new-world';
import { serve } from '#demo-server/serve';
import { findChromium } from '#tools/find-chromium';

/**
 * Tells how much later than a bare Angular page the sign-in can be typed into, on a slow phone's
 * network and processor. Both are opened in turn, so that a busy machine slows both.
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

async function listen(handle: RequestListener): Promise<{ server: Server; port: number }> {
  const server = createServer(handle);
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return { server, port: (server.address() as AddressInfo).port };
}

/** Passes on what the server at this port says, in Brotli, as real servers do. Each reply is compressed once. */
function inBrotli(port: number): RequestListener {
  const known = new Map<string, Buffer>();
  return ({ url: path = '/', headers }, response) => {
    const asked = get({ host: '127.0.0.1', port, path, headers }, (reply) => {
      void buffer(reply).then((body) => {
        const small = known.get(path) ?? brotliCompressSync(body);
        if (!path.startsWith('/api/')) known.set(path, small);
        const type = reply.headers['content-type'] ?? 'text/plain';
        response.writeHead(reply.statusCode ?? 500, {
          'content-type': type,
          'content-encoding': 'br',
        });
        response.end(small);
      });
    });
    asked.on('error', () => response.destroy());
  };
}

/** Milliseconds until somebody who has never been here can type. */
async function timeToType(browser: Browser, address: string): Promise<number> {
  const visit = await browser.newContext({ serviceWorkers: 'block' });
  const page = await visit.newPage();
  const tools = await visit.newCDPSession(page);
  await tools.send('Network.emulateNetworkConditions', { ...network, uploadThroughput: 100_000 });
  await tools.send('Emulation.setCPUThrottlingRate', { rate: processorIsSlowerBy });
  await page.goto(address, { waitUntil: 'commit' });
  const time = await page.waitForFunction(
    `document.querySelector('input')?.checkVisibility({ visibilityProperty: true }) && performance.now()`,
    undefined,
    { timeout: 120_000 },
  );
  const value = Number(await time.jsonValue());
  await visit.close();
  return value;
}

const median = (times: readonly number[]) =>
  times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)] ?? 0;

const folder = mkdtempSync(join(tmpdir(), 'bare-page-'));
const servers: Server[] = [];
try {
  const bareFiles = sirv(buildBare(folder), { single: true });
  const plain = await listen((request, response) => {
    bareFiles(request, response);
  });
  const demo = await serve(newWorld(), 0);
  const first = await listen(inBrotli(plain.port));
  const second = await listen(inBrotli(demo.port));
  servers.push(plain.server, first.server, second.server);
  const browser = await chromium.launch({ executablePath: findChromium() });
  const times = { bare: [] as number[], signIn: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    times.bare.push(await timeToType(browser, `http://127.0.0.1:${first.port}`));
    times.signIn.push(await timeToType(browser, `http://127.0.0.1:${second.port}/login`));
  }
  await browser.close();
  demo.close();
  const [one, other] = [median(times.bare), median(times.signIn)];
  console.log(`${one.toFixed().padStart(6)} ms  a bare page`);
  console.log(
    `${other.toFixed().padStart(6)} ms  the sign-in, ${(other / one).toFixed(2)} times as long`,
  );
} finally {
  for (const server of servers) server.close();
  rmSync(folder, { recursive: true });
}
