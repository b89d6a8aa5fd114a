/*
 * Tries in many ways to make a simulated phone lose a learner's result, and checks that the demo
 * server has it in the end. The tests work on both sides at once: they cut the network in the
 * browser, make requests fail or wait through world.faults, and read from world.journal what was
 * requested. The stories in the attacks table share one frame, which signs in, downloads the
 * course, plays the story and waits for the expected place and time. Further tests cover the
 * shares of learning paths and a browser that is killed.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, type Frame, type Page } from '@playwright/test';
import { demoPassword } from '#demo-server/demo-accounts';
import { attemptsOf, takeResult } from '#demo-server/subjects/courses/courses';
import { shareOf } from '#demo-server/subjects/learning-paths/shares';
import type { World } from '#demo-server/world';
import { SynchronizationModule } from '#protocol/courses/paths';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { startBrowser } from './killable-browser';
import { complete, openCourse, packageIn, playOnPhone, tell, turnTo } from './open-course';
import { type DemoServer, test } from './test';

/**
 * This is the course that begin downloads; attemptAt and publish rely on the same number.
 */
const courseID = 124;

/** Opens a course's page on a simulated phone that has downloaded it. */
async function begin(page: Page): Promise<void> {
  await page.goto('/b2b/elearn?phone=android');
  // Closes the question for the phone's permissions.
  await page.getByRole('button', { name: 'Close' }).click();
  await openCourse(page, 'Radio and signals', 'Ropes & straps');
  await page.getByRole('button', { name: 'Download' }).click();
  await page.getByText('On this phone').waitFor();
}

/**
 * The network goes first, because the notice that is closed next appears in answer to it.
 */
async function goOffline(page: Page): Promise<void> {
  await page.context().setOffline(true);
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click(); // "You are offline"
}
async function goOnline(page: Page): Promise<void> {
  await page.context().setOffline(false);
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click(); // "You are online"
}

/**
 * Waiting until the player is hidden keeps the next step of a story from starting while the course
 * is still closing.
 */
async function end(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Done', exact: true }).click();
  await expect(page.locator('#offlinecourseHolder')).toBeHidden();
}

/** Fills the phone's storage, as other apps may. */
async function fillPhone(page: Page): Promise<void> {
  const devTools = await page.context().newCDPSession(page);
  // The quota becomes exactly what is in use now, so there is no room for anything more.
  const quotaSize = await page.evaluate(async () => (await navigator.storage.estimate()).usage);
  await devTools.send('Storage.overrideQuotaForOrigin', {
    origin: new URL(page.url()).origin,
    quotaSize,
  });
}

/** Waits until the page shows the course as completed: then nothing may lose that. */
const seeCompleted = (page: Page) =>
  expect(page.locator('.page-head .state')).toContainText('Completed');

async function signInAs(page: Page, user: string): Promise<void> {
  await page.goto('/logout');
  await page.getByLabel('Username / Email ID').fill(user);
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.keyboard.press('Enter');
  // Opening another page before this redirect could cut the sign-in short.
  await expect(page).toHaveURL(/\/b2b\/index/);
}

/**
 * The key is made of the person's ID and the course's, such as "17 124". The result is undefined
 * while the server has no attempt.
 */
const attemptAt = (world: World, user = 'viewer') =>
  attemptsOf(tenantOf(world, 'b2b')).get(`${accountOf(world, 'b2b', user).person.id} ${courseID}`);

const uploads = (world: World) =>
  world.journal.filter(({ path }) => path === SynchronizationModule.SynchronizationScormData);

/**
 * Waits until the server has the last place and the time of one run, and nothing is left on the
 * phone.
 */
async function expectSaved(
  world: World,
  place: string,
  time: string,
  user = 'viewer',
): Promise<void> {
  // The time is matched by its beginning, because the seconds of real playing come on top.
  // "00:05:" accepts 00:05:00 to 00:05:59 but not 00:10:04, as a run of five minutes that was
  // counted twice would give.
  const saved = {
    status: 'Completed',
    values: {
      'cmi.core.lesson_location': place,
      'cmi.suspend_data': `answers up to ${place}`,
      'cmi.core.lesson_status': 'completed',
      'cmi.core.total_time': expect.stringMatching(`^${time}`) as unknown,
    },
  };
  await expect.poll(() => attemptAt(world, user)).toMatchObject(saved);
}

/** Sets how long the run has taken, which the course sends itself when it closes. */
const learnFor = (course: Frame, minutes: number) =>
  course.evaluate((time) => {
    // The old clock is kept before it is replaced, or the new function would call itself. For 5
    // minutes, Date.now in the course's frame jumps ahead by 300,000 ms; the page around it keeps
    // its own clock.
    const now = Date.now.bind(Date);
    Date.now = () => now() + time;
  }, minutes * 60_000);

/** Publishes a newer package of the course. */
const publish = ({ port }: DemoServer) =>
  fetch(`http://127.0.0.1:${port}/demo/packages`, {
    method: 'POST',
    body: JSON.stringify({ courseID }),
  });

/**
 * What the loop below the table hands to a story. Faults added to the world during a story apply
 * to the requests that come after.
 */
interface Attack {
  readonly page: Page;
  readonly server: DemoServer;
  readonly world: World;
}

/**
 * Leaves the course open and not completed, so the caller has to end the run.
 */
async function beginOnPhone(page: Page): Promise<void> {
  const course = await playOnPhone(page);
  await turnTo(course, '3');
  await learnFor(course, 5);
}

/** Plays the course on the phone to its end. */
async function finishOnPhone(page: Page): Promise<void> {
  const course = await playOnPhone(page);
  await complete(course);
  await turnTo(course, '7');
  // These minutes belong to this run alone. After beginOnPhone the server has to add them up: 5 +
  // 3 = 8.
  await learnFor(course, 3);
  await end(page);
}

/**
 * The key names the test; the values are the last place, the beginning of the total time, and the
 * story that leads there. A story starts online, with the course downloaded and not yet opened. It
 * need not wait for the final upload, as the loop below does that.
 */
const attacks: Readonly<Record<string, [string, string, (attack: Attack) => Promise<void>]>> = {
  'the network comes back in the middle': [
    '7',
    '00:05:',
    async ({ page, world }) => {
      await goOffline(page);
      const course = await playOnPhone(page);
      await turnTo(course, '3');
      await goOnline(page);
      // The first part has to be on its way to the server before the course goes on. Otherwise the
      // run would go out in one piece, and the story would test nothing special.
      await expect.poll(() => uploads(world).length).toBeGreaterThan(0);
      await turnTo(course, '7');
      await learnFor(course, 5);
      await complete(course);
      await end(page);
    },
  ],
  'two runs before the server hears of any': [
    '7',
    '00:08:',
    async ({ page }) => {
      await goOffline(page);
      await beginOnPhone(page);
      // Nothing can be sent yet, so the phone has to keep this run beside the next one, not
      // replace it.
      await end(page);
      await finishOnPhone(page);
      await goOnline(page);
    },
  ],
  'the second run ends while the first is on its way': [
    '7',
    '00:08:',
    async ({ page, world }) => {
      const path = SynchronizationModule.SynchronizationScormData;
      await beginOnPhone(page);
      // The wait holds the first upload back while the second run is played and ended. The fault
      // has to be there before the run ends, since the upload follows from that.
      world.faults.push({ path, times: 1, status: 200, delay: 0, wait: 6000 });
      await end(page);
      await finishOnPhone(page);
    },
  ],
  'taken, but answered with an error': [
    '7',
    '00:05:',
    async ({ page, world }) => {
      const path = SynchronizationModule.SynchronizationScormData;
      const course = await playOnPhone(page);
      // With acts the server takes the result although it answers 500. The phone can't know that
      // and sends the run again, yet the total must stay at 5 minutes, not grow to 10 or 15.
      world.faults.push({ path, times: 2, status: 500, delay: 0, acts: true });
      await complete(course);
      await turnTo(course, '7');
      await learnFor(course, 5);
      await end(page);
      await page.getByText('Your result is kept on this device').waitFor();
      // Loading a page anew gives the phone an occasion to send what it has kept.
      await page.goto('/b2b/elearn');
    },
  ],
  'refused until the learner has heard of it, then the next page': [
    '7',
    '00:05:',
    async ({ page, world }) => {
      const course = await playOnPhone(page);
      const path = SynchronizationModule.SynchronizationScormData;
      world.faults.push({ path, times: 999, status: 500, delay: 0 });
      await complete(course);
      await turnTo(course, '7');
      await learnFor(course, 5);
      await end(page);
      await page.getByText('Your result is kept on this device').waitFor();
      // The list is emptied in place, because the server goes on reading this same array.
      world.faults.length = 0;
      await page.getByRole('link', { name: 'Home', exact: true }).click();
    },
  ],
  'a newer package while it runs': [
    '7',
    '00:05:',
    async ({ page, server, world }) => {
      await goOffline(page);
      const course = await playOnPhone(page);
      await turnTo(course, '3');
      // The course is open from the old package at this moment, and its run has to count all the
      // same.
      await publish(server);
      await goOnline(page);
      await expect.poll(() => uploads(world).length).toBeGreaterThan(0);
      // A fixed pause in which the phone can come across the newer package while the course is
      // still open.
      await page.waitForTimeout(2000);
      await turnTo(course, '7');
      await complete(course);
      await learnFor(course, 5);
      await end(page);
      // The old package no longer counts as downloaded, but the result of its run still has to
      // arrive.
      await page.getByRole('button', { name: 'Download' }).waitFor();
    },
  ],
  'a newer package before the server hears of the run': [
    '7',
    '00:05:',
    async ({ page, server }) => {
      await goOffline(page);
      const course = await playOnPhone(page);
      await turnTo(course, '7');
      await complete(course);
      await learnFor(course, 5);
      await end(page);
      // The run is over but unsent when the package changes, so the result refers to the older
      // one.
      await publish(server);
      await goOnline(page);
    },
  ],
  'the phone fills up meanwhile, and the app is closed before it has room again': [
    '7',
    '00:05:',
    async ({ page }) => {
      await goOffline(page);
      const course = await playOnPhone(page);
      await turnTo(course, '3');
      // Page 3 was reached while there was room; the completion and page 7 come after the storage
      // is full.
      await fillPhone(page);
      await complete(course);
      await turnTo(course, '7');
      await learnFor(course, 5);
      await end(page);
      await seeCompleted(page);
      // This ends the app while the phone is offline, so what it held in memory alone is gone.
      await page.goto('about:blank');
      // goOnline won't do here, as about:blank shows no notice that could be closed.
      await page.context().setOffline(false);
      await page.goto('/b2b/elearn');
    },
  ],
  'somebody else signs in on the phone, and learns the same course': [
    '7',
    '00:05:',
    async ({ page, world }) => {
      await goOffline(page);
      const course = await playOnPhone(page);
      await turnTo(course, '7');
      await complete(course);
      await learnFor(course, 5);
      await end(page);
      await seeCompleted(page);
      // The refusal has to be in place before the network returns, or the first learner's result
      // would leave the phone before the second one signs in.
      world.faults.push({
        path: SynchronizationModule.SynchronizationScormData,
        times: 99,
        status: 500,
        delay: 0,
      });
      await goOnline(page);
      await signInAs(page, 'deputy');
      // From here on uploads succeed, so a result sent under the wrong name would be accepted and
      // show up below.
      world.faults.length = 0;
      await begin(page);
      const other = await playOnPhone(page);
      await turnTo(other, '2');
      await complete(other);
      await learnFor(other, 1);
      await end(page);
      await seeCompleted(page);
      // The deputy gets place 2 and one minute, nothing of the viewer's place 7 and five minutes.
      // The viewer's own result stays away until he signs in again.
      await expectSaved(world, '2', '00:01:', 'deputy');
      expect(attemptAt(world)).toBeUndefined();
      await signInAs(page, 'viewer');
    },
  ],
};

for (const [name, [place, time, attack]] of Object.entries(attacks)) {
  test(`loses no progress on the phone: ${name}`, async ({ server, signedInAs, world }) => {
    const page = await signedInAs('viewer');
    await begin(page);
    await attack({ page, server, world });
    await expectSaved(world, place, time);
  });
}

for (const kind of ['b2b', 'b2c'] as const) {
  test(`lets the paths of a course at ${kind} count what ended without a network`, async ({
    signedInAs,
    world,
  }) => {
    const page = await signedInAs('learner', kind);
    await page.goto(`/${kind}/elearn?phone=android`);
    await page.getByRole('button', { name: 'Close' }).click();
    await openCourse(page, 'Terminal safety', 'Loads', 'Securing loads');
    await page.getByRole('button', { name: 'Download' }).click();
    await page.getByText('On this phone').waitFor();
    await goOffline(page);
    await complete(await playOnPhone(page));
    await end(page);
    await page.goBack();
    // The course's page has to be gone before the network returns, so that the report to the path
    // can't depend on it.
    await expect(page.locator('app-coursedetails')).toHaveCount(0);
    world.faults.push({ path: 'v1/LearningPath/Status', times: 99, status: 500, delay: 0 });
    await goOnline(page);
    // The journal lists refused requests too. The faults may be lifted only after one was seen, or
    // the retry wouldn't be tested.
    const isRefused = () => world.journal.some(({ path }) => path.includes('Action=Percentage'));
    await expect.poll(isRefused).toBe(true);
    world.faults.length = 0;
    await page.goBack(); // the refused request is sent again with the next page

    const whose = { account: accountOf(world, kind, 'learner'), tenant: tenantOf(world, kind) };
    // If it was refused again only after that page, it is tried anew a minute later.
    await expect.poll(() => shareOf(whose, 502), { timeout: 100_000 }).toBe(100);
  });
}

for (const kind of ['b2b', 'b2c'] as const) {
  test(`tells the path around a path at ${kind} of what ended without a network`, async ({
    signedInAs,
    world,
  }) => {
    const account = accountOf(world, kind, 'learner');
    const tenant = tenantOf(world, kind);
    // With this result in place the outer path starts at 25; the step that is finished offline
    // brings it to 50.
    takeResult(tenant, account, 101, { score: 90, date: '12/01/2026' });
    const share = () => shareOf({ account, tenant }, 511);
    const page = await signedInAs('learner', kind);
    await page.goto(`/${kind}/learningpath?phone=android`);
    // Closes the question for the phone's permissions.
    await page.getByRole('button', { name: 'Close' }).click();
    await page.locator('app-learner-list strong', { hasText: 'Crane driver' }).click();
    await page.getByRole('button', { name: 'Show steps: Signals' }).click();
    const step = page.locator('lp-module-comp', { hasText: 'Phishing' });
    await step.getByRole('button', { name: 'Download' }).click();
    await step.getByText('On this phone').waitFor();
    expect(share()).toBe(25);

    await goOffline(page);
    await step.getByRole('button', { name: 'Start' }).click();
    await complete(await packageIn(page, '#offlinecourseHolder'));
    await end(page);
    await page.getByText('50% done').waitFor();
    await page.goBack();
    await expect(page.locator('lp-module-comp')).toHaveCount(0);
    // Emptied while offline, so that the reports gathered below stem from the time after the
    // network's return.
    world.journal.length = 0;
    await goOnline(page);

    await expect.poll(share).toBe(50);
    // Takes the path's ID from each report of progress: Ref_LP_ID=512&Action=Percentage gives
    // "512". Other requests give an empty array, which flatMap drops.
    const told = world.journal.flatMap(({ path }) => {
      const [, id] = /Ref_LP_ID=(\d+)&Action=Percentage/.exec(path) ?? [];
      return id ?? [];
    });
    // The inner path is reported first, then the one around it. Comparing the whole list also
    // rules out a report that is sent twice.
    expect(told).toEqual(['512', '511']);
  });
}

test('loses no progress on the phone: the app is killed a second after the last page', async ({
  server,
  world,
}) => {
  // Both browsers use this folder, so the second one finds what the first had written before it
  // was killed.
  const folder = mkdtempSync(join(tmpdir(), 'phone-'));
  const { kill, page } = await startBrowser(server, folder, 'viewer');
  try {
    await page.goto(`${server.addressOf('b2b')}/b2b/elearn?phone=android`);
    await page.getByRole('button', { name: 'Close' }).click();
    await openCourse(page, 'Radio and signals', 'Ropes & straps');
    await page.getByRole('button', { name: 'Download' }).click();
    await page.getByText('On this phone').waitFor();
    await goOffline(page);
    const course = await playOnPhone(page);
    await complete(course);
    // The time is told outright, because a killed course doesn't get to send it while closing.
    await tell(course, { 'core.session_time': '00:05:00' });
    await turnTo(course, '8');
    // Within this second the last page has to be stored, as SIGKILL leaves no chance to save
    // anything on the way out.
    await page.waitForTimeout(1000);
  } finally {
    await kill();
  }
  const again = await startBrowser(server, folder, 'viewer');
  try {
    // Being offline was a setting of the killed browser, so this one has a network. Opening the
    // page must be enough to send the result.
    await again.page.goto(`${server.addressOf('b2b')}/b2b/elearn?phone=android`);
    await expectSaved(world, '8', '00:05:');
  } finally {
    await again.kill();
    // The folder can go only after the kill, since a running browser still writes to it.
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
});
