/*
 * Checks what a simulated phone can do without a network: play downloaded courses and steps of
 * paths, open calculators, and hand over results once the network is back. The tests act on the
 * page and then poll, either the attempts of the demo server or the JSON tables in the browser's
 * private file storage. Pages opened with the phone parameter first show a question that has to be
 * closed. What a test needs offline has to be on the phone before goOffline.
 */
import { expect, type Page } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import type { World } from '#demo-server/world';
import { tenantOf } from '#testing/signed-calls';
import { openCourse } from './open-course';
import { test } from './test';

/** A simulated phone that shows a course of the topic "Radio and signals". */
async function openOnPhone(page: Page, course: string): Promise<void> {
  await page.goto('/b2b/elearn?phone=android');
  // Closes the question for the phone's permissions.
  await page.getByRole('button', { name: 'Close' }).click();
  await openCourse(page, 'Radio and signals', course);
}

async function download(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Download' }).click();
  await page.getByText('On this phone').waitFor();
}

async function goOffline(page: Page): Promise<void> {
  await page.context().setOffline(true);
  await page.getByRole('button', { name: 'Close' }).click(); // "You are offline"
}

/**
 * Playwright refuses the click if the head holds more than one button, so this also relies on
 * there being just one.
 */
const start = (page: Page) => page.locator('app-coursedetails .page-head button').click();
const player = (page: Page) => page.frameLocator('#offlinecourseHolder');

/** A table of the phone as text; "" while it is missing, as when it is being replaced. */
function textOn(page: Page, table: string): Promise<string> {
  return page.evaluate((name) => {
    // The handles are fetched anew at each call, because the file may have been replaced since the
    // last poll.
    const read = async () => {
      const root = await navigator.storage.getDirectory();
      const data = await root.getDirectoryHandle('data');
      const file = await (await data.getFileHandle(name)).getFile();
      return file.text();
    };
    return read().catch(() => '');
  }, table);
}

function attemptAt(world: World, courseID: number) {
  const tenant = tenantOf(world, 'b2b');
  const viewer = tenant.accounts.find(({ person }) => person.UserCode === 'viewer');
  // Undefined as long as the server has no attempt, by which the tests show that nothing was sent
  // while offline.
  return attemptsOf(tenant).get(`${viewer?.person.id} ${courseID}`);
}

test('what a course says while it closes reaches the server with the next network', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('viewer');
  await openOnPhone(page, 'Last words');
  await download(page);
  await goOffline(page);

  await start(page);
  await player(page).getByRole('heading', { name: 'Last words' }).waitFor();
  // Closes the course as a phone's back button would, so that it gets to send its last words.
  await page.evaluate(() => document.dispatchEvent(new Event('backbutton')));

  await expect(page.locator('.page-head .state')).toContainText('Completed');
  // The server knows nothing yet, so the page has "Completed" from the phone itself.
  expect(attemptAt(world, 122)).toBeUndefined();
  await page.getByRole('button', { name: 'Account' }).click(); // a page that has never shown
  await page.getByRole('link', { name: 'Manage downloads' }).click();
  await expect(page.locator('#content')).toContainText('Last words');
  // The network returns while another page is open, so the upload can't depend on the page of the
  // course.
  await page.context().setOffline(false);
  await expect.poll(() => attemptAt(world, 122)?.score).toBe(80);
  // One attempt means that the run wasn't counted twice on its way.
  expect(attemptAt(world, 122)).toMatchObject({ status: 'Completed', attempts: 1 });
});

test('a course goes on where the learner was when the app was closed', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('viewer');
  await openOnPhone(page, 'Ropes & straps');
  await download(page);
  await start(page);
  const next = player(page).getByRole('button', { name: 'Next' });
  await next.click();
  await next.click();
  const heading = await player(page).getByRole('heading').textContent();

  // Phones put an app into the background before they end it, and it stores its state then.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  // Two clicks on Next lead to place 2. The reload has to wait until the table holds it, or it
  // could come before the write.
  await expect.poll(() => textOn(page, 'runningAttempts.json')).toContain('"2"');
  await page.reload();
  // The phone is online here, so the interrupted run reaches the server after the reload, before
  // the course is started again.
  await expect.poll(() => attemptAt(world, 124)?.values['cmi.core.lesson_location']).toBe('2');
  await start(page);

  await expect(player(page).getByRole('heading')).toHaveText(heading ?? '');
});

test('a path goes on without a network, step by step', async ({ signedInAs, world }) => {
  const page = await signedInAs('viewer');
  await page.goto('/b2b/learningpath?phone=ios');
  await page.getByRole('button', { name: 'Close' }).click();
  const path = page.getByRole('link', { name: /On the ferry/ });
  // The short timeout inside makes a try fail soon, so that the next one can scroll further.
  await expect(async () => {
    await page.keyboard.press('End'); // long lists load as one scrolls
    await expect(path).toBeVisible({ timeout: 500 });
  }).toPass();
  await path.click();
  const steps = page.locator('lp-module-comp');
  // These are the first and the third step; the second isn't downloaded.
  for (const at of [0, 2]) {
    await steps.nth(at).getByRole('button', { name: 'Download' }).click();
    await steps.nth(at).getByText('On this phone').waitFor();
  }
  await goOffline(page);

  await steps.first().getByRole('button', { name: 'Start' }).click();
  await player(page).getByRole('heading', { name: 'Last words' }).waitFor();
  await page.getByRole('button', { name: 'Done' }).click();

  await expect(steps.first()).toContainText('Completed');
  // Completing the first step opens the second while the phone is still offline, so the phone
  // works out the order itself.
  await expect(steps.nth(1).getByRole('button', { name: 'Start' })).toBeVisible();
  expect(attemptAt(world, 122)).toBeUndefined();
  await page.context().setOffline(false);
  await expect.poll(() => attemptAt(world, 122)).toMatchObject({ score: 80, attempts: 1 });
  // One step of three is done, which makes 33%.
  await expect(page.getByText('33% done')).toBeVisible();
});

test('half a package leaves nothing behind, and can be asked for again', async ({ signedInAs }) => {
  const page = await signedInAs('viewer');
  await openOnPhone(page, 'Half a package');
  await page.getByRole('button', { name: 'Download' }).click();
  await page.getByText('The download is damaged').waitFor();
  await page.getByRole('button', { name: 'Close' }).click();

  // A broken download must not count as one: the button is offered again, and the list of
  // downloads stays empty.
  await expect(page.getByRole('button', { name: 'Download' })).toBeVisible();
  await page.goto('/b2b/download');
  await expect(page.getByText('Nothing has been downloaded to this phone yet')).toBeVisible();
});

test('calculators open without a network, once their home has shown', async ({ signedInAs }) => {
  const page = await signedInAs('dealer', 'calculator');
  await page.goto('/b2b/bomcalhome?phone=android');
  await page.getByRole('button', { name: 'Close' }).click();
  // Two things have to arrive before the network goes: the data, which this table shows, and the
  // code, for which the next line waits.
  await expect.poll(() => textOn(page, 'calcFlatData.json')).toContain('DASQUE');
  await page.waitForLoadState('networkidle'); // the pages' code comes meanwhile
  await goOffline(page);
  // The links are followed in this order, from the home down to a calculator.
  for (const name of ['Kitchen fittings', 'Drawer systems', 'DASQUE']) {
    await page.getByRole('link', { name }).click();
  }
  await page.getByLabel('Functionality').selectOption('Soft close');
  // The next field opens up without a network, so the choice is worked out from what the phone has
  // stored.
  await expect(page.getByLabel('Drawer type')).toBeEnabled();
});

test('who clears the phone’s data without a network is signed out when it is back', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/user/profile?phone=android');
  await page.getByRole('button', { name: 'Close' }).click();
  await page.waitForLoadState('networkidle');
  await goOffline(page);
  await page.getByRole('button', { name: 'Clear the app’s data' }).click();
  // The message shows that the server couldn't be reached after the data was cleared, so the
  // signing out is still to come.
  await page.getByText('The learning service cannot be reached').waitFor();
  await page.context().setOffline(false);
  // The sign-in form appears by itself once the network is back; the test neither clicks nor
  // reloads.
  await expect(page.getByLabel('Username')).toBeVisible();
});
