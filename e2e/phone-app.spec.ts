/*
 * Runs the built client the way a phone app holds it and checks that downloads can be used with
 * the network gone. begin starts a demo server, serves the client's files from disk, puts a native
 * side behind the page and signs in; the tests then download, cut the network and go on. The
 * results are read from the page, the phone and the server. Each test has to call end itself,
 * since server and context aren't fixtures.
 */
import {
  type Browser,
  type BrowserContext,
  expect,
  type Page,
  test as base,
} from '@playwright/test';
import { existsSync, readFileSync } from 'node:fs';
import { demoPassword } from '#demo-server/demo-accounts';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { touredOf } from '#demo-server/subjects/home/tours';
import { splashesOf } from '#demo-server/subjects/content/splash';
import { NativePhone } from '#testing/native-phone';
import { tenantOf } from '#testing/signed-calls';
import { openCourse } from './open-course';
import { DemoServer } from './test';

const files = 'dist/client/browser';

/** Opens the client as the phone app has it: at an origin of its own, built for this server. */
async function openApp(page: Page, server: DemoServer): Promise<void> {
  // The settings name the demo server with port 8100, which gives way to the port this server has.
  // simulatedPhone is set after the spread and so wins over the file.
  const { build } = JSON.parse(
    readFileSync('phone/demo.json', 'utf8').replaceAll(':8100', `:${server.port}`),
  ) as { build: object };
  const settings = JSON.stringify({ ...build, simulatedPhone: false });
  await page.addInitScript(`globalThis.BUILD_SETTINGS = ${settings}`);
  await page.context().route('https://localhost/**', async (route) => {
    const { pathname } = new URL(route.request().url());
    // A last segment without a dot counts as a page of the client: /b2b/elearn gets index.html,
    // while /main.js is looked up as a file and answered with 404 when it isn't there.
    const isPage = !pathname.split('/').at(-1)?.includes('.');
    const path = files + (isPage ? '/index.html' : decodeURIComponent(pathname));
    await route.fulfill(existsSync(path) ? { path } : { status: 404 });
  });
}

/** Takes the phone's network away, or brings it back. */
async function setNetwork(
  context: BrowserContext,
  phone: NativePhone,
  server: DemoServer,
  connected: boolean,
) {
  // Only calls to the demo server are cut; the client's own files come from the route in openApp
  // and keep loading. The route changes before the phone reports it, so a call made on the event
  // already meets the new state.
  const all = `http://127.0.0.1:${server.port}/**`;
  if (connected) await context.unroute(all);
  else await context.route(all, (route) => route.abort('internetdisconnected'));
  await phone.tell('Network', 'networkStatusChange', { connected });
}

/** Starts the app on a phone, and signs in. */
async function begin(browser: Browser) {
  const server = await DemoServer.start();
  const tenant = tenantOf(server.world, 'b2b');
  splashesOf(tenant).length = 0; // no notices after the sign-in, and no tour
  touredOf(tenant).add('viewer');
  // The client's origin differs from the server's loopback address, and Chromium wants this
  // permission for such calls.
  const context = await browser.newContext({ permissions: ['local-network-access'] });
  const page = await context.newPage();
  await openApp(page, server);
  const phone = await NativePhone.behind(page);

  await page.goto('https://localhost/');
  // Closes the question for the phone's permissions.
  await page.getByRole('button', { name: 'Close' }).click();
  await page.getByLabel('Username').fill('viewer');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.getByRole('button', { name: 'Sign in' }).click();
  const end = async () => {
    await context.close(); // so that nothing writes to the phone any more
    await phone.close();
    server.close();
  };
  return { context, end, page, phone, server, tenant };
}

base('somebody learns in the phone app without a network', async ({ browser }) => {
  const { context, end, page, phone, server, tenant } = await begin(browser);
  await page.getByRole('link', { name: 'E-learning' }).first().click();
  await openCourse(page, 'Radio and signals', 'Last words');
  await page.getByRole('button', { name: 'Download' }).click();
  await page.getByText('On this phone').waitFor();
  await setNetwork(context, phone, server, false);
  await page.getByRole('button', { name: 'Close' }).click(); // "You are offline"

  await page.locator('app-coursedetails .page-head button').click();
  const course = page.frameLocator('#offlinecourseHolder').frameLocator('iframe');
  await course.getByRole('heading', { name: 'Last words' }).waitFor();
  // The phone's back button leaves the course here, without a button in the page.
  await phone.tell('App', 'backButton', { canGoBack: true });
  await expect(page.locator('.page-head .state')).toContainText('Completed');
  const viewer = tenant.accounts.find(({ person }) => person.UserCode === 'viewer');
  const attempt = () => attemptsOf(tenant).get(`${viewer?.person.id} 122`);
  // Nothing has reached the server yet, so the Completed shown above comes from the phone.
  expect(attempt()).toBeUndefined();

  await setNetwork(context, phone, server, true);
  await expect.poll(attempt).toMatchObject({ status: 'Completed', score: 80 });
  await end();
});

base('somebody reads a document in the phone app without a network', async ({ browser }) => {
  const { context, end, page, phone, server } = await begin(browser);
  await page.getByRole('link', { name: 'Library' }).first().click();
  // The home page has such a button too.
  await page.getByRole('heading', { name: 'Library' }).waitFor();
  await page.getByRole('button', { name: 'Download' }).first().click();
  const open = page.getByRole('button', { name: 'View Offline' });
  await open.waitFor();
  await setNetwork(context, phone, server, false);
  await page.getByRole('button', { name: 'Close' }).click(); // "You are offline"

  await open.click();
  await expect.poll(() => phone.opened).toMatchObject([{ contentType: 'application/pdf' }]);
  // A file address shows that a copy on the phone is opened, not the document on the server.
  expect(phone.opened[0]?.filePath).toMatch(/^file:.*\.pdf$/);
  await end();
});
