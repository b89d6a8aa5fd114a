/*
 * Opens documents in the portal's dialog and in windows of their own, and checks that they show
 * and when they count. Routes hold back, refuse or let through the files, while the server's
 * journal tells how often a download or a course status was reported. Where nothing may be
 * reported, a test first waits a fixed time, since a count of zero is also true before anything
 * has happened.
 */
import { expect, type Route } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { openCourse } from './open-course';
import { test } from './test';

test('a certificate can be read on a phone, whose frames show no PDF', async ({
  signedInAs,
  world,
}) => {
  const { person } = accountOf(world, 'b2b', 'learner');
  // Set before the page is loaded, so the portal finds the course completed and can offer its
  // certificate without anyone having played it.
  attemptsOf(tenantOf(world, 'b2b')).set(`${person.id} 105`, {
    ...{ communicationID: 1, status: 'Completed', score: 90, attempts: 1, values: {} },
    ...{ lastAccessed: '06/01/2026', completed: '06/01/2026' },
  });
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn?phone=android');
  // Closes the question for the phone's permissions.
  await page.getByRole('button', { name: 'Close' }).click();
  for (const name of ['Terminal safety', 'Emergencies', 'Fire', 'Fire extinguishers']) {
    await page.locator('app-learner-list:visible strong', { hasText: name }).first().click();
  }
  await page.getByRole('button', { name: 'Show the certificate' }).click();

  const shown = page.locator('dialog canvas');
  // This text is the canvas's content in the document, not its pixels.
  await expect(shown).toContainText('Ana Lindqvist has completed Fire extinguishers');
  const isDrawn = () =>
    shown.evaluate((canvas: HTMLCanvasElement) => {
      const drawn = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height);
      return drawn?.data.some((value, i) => i % 4 === 0 && value < 50);
    });
  await expect.poll(isDrawn).toBe(true);
});

test('a document shows however late its viewer arrives, and counts as read only then', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  let arrive: () => void = () => undefined;
  // The promise runs its function at once, so `arrive` is already the real resolver when the route
  // is set up. Requests for the worker's script wait on this promise, and after it is resolved
  // later ones pass without delay.
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  await page.context().route(/worker-.*\.js/, (route) => arrived.then(() => route.continue()));
  const counted = () => world.journal.filter((one) => one.path === 'v1/Document/download').length;
  await page.goto('/b2b/library');
  await page.getByRole('button', { name: 'Signals for crane drivers Every' }).click();
  await page.waitForTimeout(3000);
  expect(counted()).toBe(0);
  arrive();
  await expect(page.locator('dialog canvas').first()).toBeVisible();
  await expect.poll(counted).toBe(1);
});

test('a file that the browser downloads leaves no empty tab behind', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  // The wait starts early and is awaited only after the click, so the tab can't open unnoticed.
  const opened = page.waitForEvent('popup');
  await page.goto('/b2b/library');
  await page.getByRole('button', { name: 'Shift handover', exact: true }).click();
  const tab = await opened;
  await tab.waitForEvent('download');
  // Nothing in the test closes the tab, so the portal or the browser has to.
  await tab.waitForEvent('close');
});

test('a document counts as a completed course once it shows', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  // Read anew at each request, so setting it to true later changes the answer without another
  // route.
  let isThere = false;
  await page
    .context()
    .route('**/crane-signals.pdf', (route) =>
      isThere ? route.continue() : route.fulfill({ status: 404 }),
    );
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Radio', 'Crane signals');
  const statuses = () => world.journal.filter((one) => one.path === 'v1/courses/Status').length;
  const launch = page.locator('app-coursedetails .page-head button');
  await launch.click();
  await expect(page.getByText('This could not be loaded')).toBeVisible();
  await page.waitForTimeout(2000);
  await page.getByRole('button', { name: 'Close' }).click();
  await expect(page.locator('dialog.document')).toBeHidden();
  // Checked after the dialog is closed, so that neither the failed showing nor the closing may
  // report the course.
  expect(statuses()).toBe(0);

  isThere = true;
  await launch.click();
  await expect(page.locator('dialog canvas').first()).toBeVisible();
  await expect.poll(statuses).toBe(1);
});

test('a file in a window of its own completes its course only if it is there', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  let answer: (route: Route) => Promise<void>;
  // Calls whatever `answer` holds when the request comes. It must therefore be set before a window
  // is opened, as it has no value at first.
  await page.context().route('**/media/shift-handover.docx', (route) => answer(route));
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Radio', 'Shift handover');
  const statuses = () => world.journal.filter((one) => one.path === 'v1/courses/Status').length;
  const open = async () => {
    const window = page.waitForEvent('popup');
    await page.locator('app-coursedetails .page-head button').click();
    return window;
  };
  // Two answers with an error status and one connection that never comes about: a window opens in
  // each case, but that alone mustn't complete the course.
  const failures: (typeof answer)[] = [
    (route) => route.fulfill({ status: 404 }),
    (route) => route.fulfill({ status: 503 }),
    (route) => route.abort('connectionrefused'),
  ];
  for (const failure of failures) {
    answer = failure;
    const window = await open();
    await page.waitForTimeout(2000);
    await window.close();
    expect(statuses()).toBe(0);
  }

  answer = (route) => route.continue();
  const window = await open();
  await expect.poll(statuses).toBe(1);
  await window.close();

  answer = (route) => route.fulfill({ status: 503 });
  const again = await open();
  await page.waitForTimeout(2000);
  answer = (route) => route.continue();
  // The same window now gets the file, and the count goes from 1 to 2. A failed first load mustn't
  // end the watch over the window.
  await again.reload();
  await expect.poll(statuses, { timeout: 10_000 }).toBe(2);
});
