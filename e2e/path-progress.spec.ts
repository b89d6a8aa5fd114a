/*
 * Checks that a finished course still counts in the learning paths that hold it when pages close,
 * requests fail or the session ends on the way. The table's scenarios play the course in a popup,
 * set place 7 and the status completed, and get in the way somewhere in between. The checks then
 * read the demo server's own state, first the attempt and then the path's share. Further tests
 * cover a course in the page, a talk, and the look of a feedback link.
 */
import { expect, type Page } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { shareOf } from '#demo-server/subjects/learning-paths/shares';
import type { Fault, World } from '#demo-server/world';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { complete, packageIn, playInPage, turnTo } from './open-course';
import { type DemoServer, test } from './test';

const status = 'v1/LearningPath/Status';
const progress = 'v1/Scorm/UserKeyValues';

/** The course that is the first step of the paths. */
const courseID = 101;

async function openPath(page: Page, name: string): Promise<void> {
  await page.goto('/b2b/learningpath');
  await page.locator('app-learner-list strong', { hasText: name }).click();
}

/**
 * The pattern is anchored at both ends, so a button with a longer text doesn't match. The popup is
 * awaited together with the click, or an early one would be missed.
 */
async function play(page: Page) {
  const start = page.locator('lp-module-comp button', {
    hasText: /^\s*(Start|Continue|Open again)\s*$/,
  });
  const [window] = await Promise.all([page.waitForEvent('popup'), start.first().click()]);
  return { window, course: await packageIn(window, '#courseHolder') };
}

/**
 * The spread comes last, so a scenario can replace a default, as { status: 401 } does; without
 * one, the fault stands for 999 replies with 500.
 */
function fail(world: World, path: string, fault: Partial<Fault> = {}): void {
  world.faults.push({ path, times: 999, status: 500, delay: 0, ...fault });
}

/**
 * With runBeforeUnload the page's unload handlers run as when a learner closes it, but the call
 * doesn't wait until the window is gone.
 */
const close = (window: Page) => window.close({ runBeforeUnload: true });

/** Tells a page what browsers tell it when the learner turns to it. */
const comeBack = (page: Page) =>
  page.evaluate(() => ['blur', 'focus'].forEach((type) => dispatchEvent(new Event(type))));

/**
 * Both pages belong to one browser context and so share its storage. The path is open in page
 * already, while other is still blank.
 */
interface Attack {
  readonly page: Page;
  readonly other: Page;
  readonly world: World;
  readonly server: DemoServer;
}

const attacks: Readonly<Record<string, (attack: Attack) => Promise<void>>> = {
  'the app is closed during the step': async ({ page, other }) => {
    const { course, window } = await play(page);
    await turnTo(course, '7');
    // The app's page goes first, so the status is set while only the course window is left. The
    // other page opens the app afterwards.
    await page.close();
    await complete(course);
    await close(window);
    await other.goto('/b2b/elearn');
  },
  'the app and the window are closed at once': async ({ page, other }) => {
    const { course, window } = await play(page);
    await turnTo(course, '7');
    await complete(course);
    await Promise.all([page.close({ runBeforeUnload: true }), close(window)]);
    await other.goto('/b2b/elearn');
  },
  'the path hears nothing while the server refuses': async ({ page, world }) => {
    const { course, window } = await play(page);
    await turnTo(course, '7');
    // The fault names only the path's status call and starts before the course is completed, so
    // the progress itself can still be stored.
    fail(world, status);
    await complete(course);
    await close(window);
    await page.waitForTimeout(3000);
    world.faults.length = 0;
    await page.goto('/b2b/elearn');
  },
  'the network goes between the end of the step and the news for the path': async ({
    page,
    world,
  }) => {
    const { course, window } = await play(page);
    await turnTo(course, '7');
    await complete(course);
    // The progress has to reach the server first, so that the lost network hits what comes after
    // it.
    await expect.poll(() => world.journal.some((entry) => entry.path === progress)).toBe(true);
    await page.waitForTimeout(1000);
    await page.context().setOffline(true);
    await close(window);
    await page.waitForTimeout(8000);
    await page.context().setOffline(false);
    // The browser may not send this event when a window has closed meanwhile.
    await page.evaluate(() => dispatchEvent(new Event('online')));
    await expect(page.getByText('25% done')).toBeVisible({ timeout: 15000 });
  },
  'the server refuses progress': async ({ page, world }) => {
    const { course, window } = await play(page);
    fail(world, progress);
    await turnTo(course, '7');
    await complete(course);
    await close(window);
    await expect(page.getByText('Your progress is safe on this device')).toBeVisible();
    world.faults.length = 0;
    await page.goto('/b2b/elearn');
  },
  'the same step in two windows, the idle one closed last': async ({ other, page }) => {
    // The idle window starts first and sets no values, so closing it last must not undo what the
    // busy one has saved.
    await openPath(other, 'Crane driver');
    const idle = await play(other);
    const busy = await play(page);
    await turnTo(busy.course, '7');
    await complete(busy.course);
    await close(busy.window);
    await page.waitForTimeout(2000);
    await close(idle.window);
  },
  'the session ends meanwhile': async ({ page, server, world }) => {
    const { course, window } = await play(page);
    await turnTo(course, '7');
    fail(world, 'v1/', { status: 401 });
    await complete(course);
    await close(window);
    await page.waitForTimeout(4000);
    world.faults.length = 0;
    // Writes the learner's stored entries back to local storage, so that the next page load finds
    // them there.
    await page.evaluate(
      (stored) => Object.assign(localStorage, stored),
      server.storedFor('learner'),
    );
    await page.goto('/b2b/elearn');
  },
};

/**
 * Waits until the server has place and status, and the path has counted them, whatever page shows.
 */
async function expectSaved(world: World, pathID: number, share: number): Promise<void> {
  // Attempts are keyed by person and course id with a space between, such as "12 101" for person
  // 12. Until there is one, values gives undefined and the poll goes on.
  const account = accountOf(world, 'b2b', 'learner');
  const tenant = tenantOf(world, 'b2b');
  const values = () => attemptsOf(tenant).get(`${account.person.id} ${courseID}`)?.values;
  await expect.poll(values).toMatchObject({
    'cmi.core.lesson_location': '7',
    'cmi.core.lesson_status': 'completed',
  });
  await expect.poll(() => shareOf({ account, tenant }, pathID), { timeout: 10_000 }).toBe(share);
}

for (const [name, attack] of Object.entries(attacks)) {
  test(`loses no step of a path: ${name}`, async ({ server, signedInAs, world }) => {
    const page = await signedInAs('learner');
    const other = await page.context().newPage();
    await openPath(page, 'Crane driver');
    await attack({ page, other, server, world });
    // The one course makes up 25 of path 511 and the whole 100 of path 502, which the test doesn't
    // open, so both need the update.
    await expectSaved(world, 511, 25);
    await expectSaved(world, 502, 100); // it holds the same course
  });
}

test('loses no step of a path: the app is closed while the step plays on its own page', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  const other = await page.context().newPage();
  await openPath(page, 'Safe loads');
  await page.locator('app-path-steps a').first().click();
  const course = await playInPage(page);
  await turnTo(course, '7');
  await complete(course);
  await page.close({ runBeforeUnload: true });
  await other.goto('/b2b/elearn');
  await expectSaved(world, 502, 100);
});

for (const when of ['before', 'after']) {
  test(`loses no step of a path: the app is closed before a talk ends, and was opened in another tab ${when} that began`, async ({
    signedInAs,
    world,
  }) => {
    const page = await signedInAs('learner');
    const other = await page.context().newPage();
    if (when === 'before') await other.goto('/b2b/elearn');
    await openPath(page, 'Before the audit');
    await page.getByRole('link', { name: /^Continue: / }).click();
    const start = page.getByRole('button', { name: 'Start the course' });
    const [talk] = await Promise.all([page.waitForEvent('popup'), start.click()]);
    // An InProgress entry shows that the server knows of the start, so "after" really opens the
    // other page later than that.
    const begins = ({ path, body }: World['journal'][number]) =>
      path === 'v1/courses/Status' && JSON.stringify(body).includes('InProgress');
    await expect.poll(() => world.journal.some(begins)).toBe(true);
    if (when === 'after') await other.goto('/b2b/elearn');
    await page.close({ runBeforeUnload: true });
    await comeBack(other);
    // A page that took the course for ended would update the path now.
    await other.waitForTimeout(2000);
    await talk.locator('audio').dispatchEvent('ended');
    await close(talk);
    await comeBack(other);
    const learner = { account: accountOf(world, 'b2b', 'learner'), tenant: tenantOf(world, 'b2b') };
    await expect.poll(() => shareOf(learner, 507), { timeout: 10_000 }).toBe(100);
  });
}

test('the way to the feedback that closes a step looks like a link, not like a further step', async ({
  signedInAs,
  world,
}) => {
  const { person } = accountOf(world, 'b2b', 'learner');
  enrolmentsOf(tenantOf(world, 'b2b')).add(`${person.id} path 516`);
  const page = await signedInAs('learner');
  // The address carries the path's id encrypted; encoding it keeps characters such as / or + from
  // being read as part of the address.
  await page.goto(`/b2b/learningpath/details/${encodeURIComponent(encryptText('516'))}`);
  const link = page.locator('.steps').getByRole('link', { name: 'Give feedback' });
  // A pseudo-element can't be located like a node, so its computed content is read; none means
  // that no mark is drawn.
  const mark = () => link.evaluate((one) => getComputedStyle(one, '::before').content);
  expect(await mark()).toBe('none');
});
