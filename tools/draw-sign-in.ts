import { execFileSync } from 'node:child_process';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { resolve } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { newWorld } from '#demo-server/new-world';
import { serve } from '#demo-server/serve';
import { environment } from '#protocol/environment';
import { signature } from '#protocol/signing/signature';
import { definitions } from '#tools/build-launch';
import { joinTexts } from '#tools/join-texts';

/**
 * Lets the built app draw its sign-in page, and stores that in the start page, so that people can
 * type before the app's code is there. `launch/drawn-sign-in.ts` shows it.
 */

interface Element {
  readonly outerHTML: string;
}
interface Page extends Record<string, unknown> {
  readonly document: { querySelector(selector: string): Element | null };
}
interface Dom {
  readonly window: Page;
}
type DomOf = new (html: string, options: Readonly<Record<string, unknown>>) => Dom;

const folder = 'dist/client/browser/';
const startPage = `${folder}index.html`;
const drawn = /<template id="drawn-sign-in".*?<\/template>/s;
/** Settings that differ by tenant. The drawn page holds their names in place of values. */
const filled = [
  'brLandingPageBackground',
  'brTopLeftLogo',
  'txtCopyright',
  'txtForgotPasswordTitle',
  'txtLoginUsernameText',
  'txtLoginUsernameWatermarkText',
  'txtProjectTitle',
  'txtTopRightText',
];
/** Globals that Node has too, but that must be the page's own here. */
const pageOwn = new Set([
  ...['AbortController', 'AbortSignal', 'CustomEvent', 'DOMException'],
  ...['Event', 'EventTarget', 'MessageEvent'],
  ...['localStorage', 'location', 'navigator', 'sessionStorage'],
]);

/** Gives this process the globals of a browser's page. */
function enter(page: Page): void {
  for (const name of Object.getOwnPropertyNames(page)) {
    if (name in globalThis && !pageOwn.has(name)) continue;
    const value = page[name];
    Object.defineProperty(globalThis, name, { value, configurable: true, writable: true });
  }
  for (const name of ['addEventListener', 'removeEventListener', 'dispatchEvent']) {
    Object.assign(globalThis, { [name]: (page[name] as () => void).bind(page) });
  }
  const matchMedia = () => ({ matches: false, addEventListener: () => undefined });
  Object.assign(page, { matchMedia });
  Object.assign(globalThis, { matchMedia, window: page, self: page });
  Object.assign(page.document, { fonts: { load: () => Promise.resolve([]) } });
}

const world = newWorld();
const [tenant] = world.tenants;
const markers = Object.fromEntries(filled.map((key) => [key, `{${key}}`]));
const without = { rbtShowLanguageDropdown: 'No' };
Object.assign(tenant?.settings ?? {}, markers, without);
const { port } = await serve(world, 0);
const { JSDOM } = createRequire(import.meta.url)('jsdom') as { readonly JSDOM: DomOf };
const html = readFileSync(startPage, 'utf8').replace(drawn, '');
const url = `http://127.0.0.1:${port}/login`;
const { window } = new JSDOM(html.replace(/<link rel="?stylesheet[^>]*>/g, ''), {
  url,
  pretendToBeVisual: true,
});
enter(window);
const ask = fetch;
/**
 * The service's address and keys as the client is built with them. Here no service can be reached.
 */
const { apibaseURL, apiurl } = {
  ...environment,
  ...(JSON.parse(definitions(process.argv.slice(2))['BUILD_SETTINGS'] ?? '{}') as object),
};
function askHere(path: string, request: RequestInit): Promise<Response> {
  const options = { ...request, signal: null }; // Node doesn't take the page's own signals
  const isService = path.startsWith(apiurl);
  const here = isService ? path.replace(apiurl, '/api') : path.replace(apibaseURL, '/');
  const { href: address } = new URL(here, url);
  if (!isService) return ask(address, options);
  const { body, method = 'GET' } = options;
  const seconds = Math.floor(Date.now() / 1000);
  const visitor = { ...environment, userCode: '', secret: '', method, address, seconds };
  const sent = typeof body === 'string' ? { body: JSON.parse(body) as unknown } : {};
  const headers = new Headers(options.headers);
  headers.set('authorization', `amx ${signature({ ...visitor, ...sent })}`);
  return ask(address, { ...options, headers });
}
Object.assign(globalThis, { fetch: askHere });
const main = readdirSync(folder).find((name) => /^main-.*\.js$/.test(name)) ?? '';
await import(resolve(folder, main));
const signIn = () => window.document.querySelector('main.sign-in:has(form)')?.outerHTML;
for (let tries = 0; tries < 200 && !signIn(); tries++) await setTimeout(50);

const page = signIn();
if (!page) throw new Error('The app draws no sign-in page');
const template = page
  .replace(/<!---->/g, '')
  .replaceAll(' src="{', ' data-src="{') // Firefox loads the pictures of templates, too
  .replace(`} ${new Date().getFullYear()}`, '}') // the copyright's
  .replace(/ name="ng\.[^"]*"/g, '');
const { FORGOTPASSWORD: title = '' } = joinTexts('en');
const root = /<app-root[^>]*>/;
writeFileSync(
  startPage,
  html.replace(root, `<template id="drawn-sign-in" data-title="${title}">${template}</template>$&`),
);
// The service worker has a list of all files with their checksums, so that is made anew.
execFileSync('ngsw-config', [folder, 'ngsw-config.json'], { stdio: 'inherit' });
process.exit(); // the app would keep the process running
