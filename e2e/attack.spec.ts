/*
 * Disturbs courses while they save their progress, and checks that the server ends with the last
 * place, answers and status. A test opens a course in the page or in a window, speaks to its
 * run-time through tell and turnTo, and sets faults in world for the requests that save. After the
 * course has ended, expectSaved waits for the server's values and for an empty device. The last
 * test starts its own browser on a folder, kills it and starts another there.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, expect, type Frame, type Page } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import type { Fault, World } from '#demo-server/world';
import { findChromium } from '#tools/find-chromium';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { openCourse, playInPage, playInWindow } from './open-course';
import { type DemoServer, test } from './test';

const phishing = ['Office', 'Phishing'];
const forklift = ['Terminal safety', 'Loads', 'Forklift'];
const posts = 'v1/Scorm/UserKeyValues';

/** What a course tells its run-time. */
async function tell(course: Frame, values: Readonly<Record<string, string>>): Promise<void> {
  // The function runs inside the course's frame, where the run-time is found at the parent window,
  // so the values are passed as an argument. They are all set before a single commit. If the
  // parent has no API, nothing is told and no error appears.
  await course.evaluate((told) => {
    for (const [element, value] of Object.entries(told)) {
      window.parent.API?.LMSSetValue(`cmi.${element}`, value);
    }
    window.parent.API?.LMSCommit('');
  }, values);
}

/**
 * Place and answers change together, so "7" goes with "answers up to 7". A save that mixes two
 * pages would therefore show in expectSaved.
 */
const turnTo = (course: Frame, place: string) =>
  tell(course, { 'core.lesson_location': place, suspend_data: `answers up to ${place}` });

const done = (page: Page) => page.getByRole('button', { name: 'Done', exact: true }).click();

async function open(page: Page, names: readonly string[]): Promise<void> {
  await page.goto('/b2b/elearn');
  await openCourse(page, ...names);
}

/**
 * By default the next 999 posts fail, which lasts until a test empties world.faults. A test passes
 * its own fields to refuse fewer, to delay them or to let them take effect.
 */
function refuse(world: World, fault: Partial<Fault> = {}): void {
  world.faults.push({ path: posts, times: 999, status: 500, delay: 0, ...fault });
}

const hasMail = (world: World) =>
  expect.poll(() => world.journal.some(({ path }) => path.includes('sendException'))).toBe(true);

/** All that lies on the device of a course's data elements. */
async function left(page: Page): Promise<string[]> {
  return page.evaluate(async () => {
    // Spreading copies the entries of local storage, so that the search covers them together with
    // those of IndexedDB.
    const found = Object.values<string>({ ...localStorage });
    for (const { name = '', version } of await indexedDB.databases()) {
      // Opening a database at the version it already has starts no upgrade, so looking leaves its
      // structure alone.
      const request = indexedDB.open(name, version);
      await new Promise((resolve) => (request.onsuccess = resolve));
      for (const store of request.result.objectStoreNames) {
        const all = request.result.transaction(store).objectStore(store).getAll();
        await new Promise((resolve) => (all.onsuccess = resolve));
        found.push(...all.result.map((entry) => JSON.stringify(entry)));
      }
      // A connection left open could block the client when it upgrades or deletes the database.
      request.result.close();
    }
    return found.filter((text) => text.includes('cmi.'));
  });
}

/** The place, answers and status that the server ends with, and nothing waits any more. */
async function expectSaved(world: World, page: Page, id: number, place: string, status: string) {
  const user = accountOf(world, 'b2b', 'learner').person.id;
  // Attempts are stored under the user's id and the course's id with a space between, such as "12
  // 103". As a function it reads the newest values each time it is polled.
  const values = () => attemptsOf(tenantOf(world, 'b2b')).get(`${user} ${id}`)?.values;
  const all = {
    'cmi.core.lesson_location': place,
    'cmi.suspend_data': `answers up to ${place}`,
    'cmi.core.lesson_status': status,
  };
  await expect.poll(values).toMatchObject(all);
  await expect.poll(() => left(page)).toEqual([]);
  // The second look comes after the device is empty, since the last waiting post may have replaced
  // good values with older ones.
  expect(values()).toMatchObject(all);
}

test('refused until the mail has arrived, then taken: in the page', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  await open(page, phishing);
  const course = await playInPage(page);
  refuse(world);
  await turnTo(course, '7');
  await tell(course, { 'core.lesson_status': 'passed' });
  await done(page);
  await expect(page.getByText('Your progress is safe on this device')).toBeVisible();
  await hasMail(world);
  // The journal counts refused posts too. The limit makes sure that the client doesn't repeat them
  // without pause while the server refuses.
  expect(world.journal.filter(({ path }) => path === posts).length).toBeLessThan(15);
  world.faults.length = 0;
  await page.goto('/b2b/elearn');
  await expectSaved(world, page, 106, '7', 'passed');
});

test('refused until the mail has arrived, then taken: in a window', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  await open(page, forklift);
  const { window, course } = await playInWindow(page);
  refuse(world);
  await turnTo(course, '7');
  await tell(course, { 'core.lesson_status': 'passed' });
  // The window closes with its beforeunload handlers, as when a person closes it. A plain close
  // would skip them.
  await window.close({ runBeforeUnload: true });
  await expect(page.getByText('Your progress is safe on this device')).toBeVisible();
  await hasMail(world);
  world.faults.length = 0;
  await page.goto('/b2b/elearn');
  await expectSaved(world, page, 103, '7', 'passed');
});

test('a score that takes 3 seconds doesn’t undo the two pages after it', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  await open(page, forklift);
  const { window, course } = await playInWindow(page);
  // The fault below strikes once. Waiting for the first post of the course keeps that post from
  // using it up before the score is sent.
  await expect.poll(() => world.journal.some(({ path }) => path === posts)).toBe(true);
  // Status 200 makes this a delay and not a failure: the score takes effect three seconds late,
  // after pages 5 and 6 have been turned.
  refuse(world, { times: 1, status: 200, wait: 3000 });
  await tell(course, { 'core.score.raw': '80' });
  await turnTo(course, '5');
  await turnTo(course, '6');
  await tell(course, { 'core.lesson_status': 'passed' });
  await window.close({ runBeforeUnload: true });
  // Four seconds outlast the delay of three, so a late post that could undo the newer place has
  // arrived before the check.
  await page.waitForTimeout(4000);
  await expectSaved(world, page, 103, '6', 'passed');
});

test('taken, but answered with an error', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await open(page, phishing);
  const course = await playInPage(page);
  // Three posts are stored although their replies say 500. The client repeats what the server
  // already has, and the repetitions mustn't bring back an older state.
  refuse(world, { times: 3, acts: true });
  await tell(course, { 'core.lesson_status': 'completed' });
  await turnTo(course, '4');
  await done(page);
  await expectSaved(world, page, 106, '4', 'completed');
});

test('the same course in two windows, the idle one closed last', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await open(page, forklift);
  const other = await page.context().newPage();
  await open(other, forklift);
  // The idle window opens first and tells nothing, so it holds the state from before places 8 and
  // 9.
  const idle = await playInWindow(other);
  const busy = await playInWindow(page);
  await turnTo(busy.course, '8');
  await tell(busy.course, { 'core.lesson_status': 'completed' });
  await turnTo(busy.course, '9');
  await busy.window.close({ runBeforeUnload: true });
  await expectSaved(world, page, 103, '9', 'completed');
  await idle.window.close({ runBeforeUnload: true });
  // A post from the idle window would come after its close. The pause gives it time to arrive, as
  // the check before it has already passed once.
  await page.waitForTimeout(2000);
  await expectSaved(world, page, 103, '9', 'completed');
});

test('two courses at once, every post refused until both have ended', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  await open(page, phishing);
  const other = await page.context().newPage();
  await open(other, forklift);
  // Set before either course is played, so that even their first posts are refused.
  refuse(world);
  const inPage = await playInPage(page);
  const inWindow = await playInWindow(other);
  for (const place of ['2', '3', '4']) {
    // The window gets the doubled place, "44" beside "4", so values saved under the wrong course
    // would be noticed.
    await Promise.all([turnTo(inPage, place), turnTo(inWindow.course, place + place)]);
  }
  await tell(inPage, { 'core.lesson_status': 'passed' });
  await tell(inWindow.course, { 'core.lesson_status': 'completed' });
  await Promise.all([done(page), inWindow.window.close({ runBeforeUnload: true })]);
  await page.waitForTimeout(2000);
  world.faults.length = 0;
  await page.goto('/b2b/elearn');
  await expectSaved(world, page, 106, '4', 'passed');
  await expectSaved(world, page, 103, '44', 'completed');
});

test('a course plays, and saves, while local storage is full', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await open(page, forklift);
  await page.evaluate(() => {
    let text = 'x'.repeat(1_000_000);
    for (let i = 0; text; i++) {
      try {
        localStorage.setItem(`full ${i}`, text);
      } catch {
        // Keeps the shorter half after a refusal: 1,000,000 characters become 500,000, and so on.
        // The added 0.5 makes a single character shrink to an empty text, which ends the loop;
        // without it, slice(0.5) would return the same character for ever.
        text = text.slice(text.length / 2 + 0.5);
      }
    }
  });
  const { window, course } = await playInWindow(page);
  await turnTo(course, '3');
  await tell(course, { 'core.lesson_status': 'completed' });
  await turnTo(course, '7');
  await window.close({ runBeforeUnload: true });
  await expectSaved(world, page, 103, '7', 'completed');
});

test('"Exit" in the package ends the course in the page', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await open(page, phishing);
  const course = await playInPage(page);
  await tell(course, { 'core.lesson_status': 'completed' });
  await turnTo(course, '4');
  // The timer lets evaluate return first. Ending the course at once could remove the frame while
  // Playwright still waits for its answer.
  await course.evaluate(() => void setTimeout(() => window.parent.API?.LMSFinish('')));
  await expect(page.locator('#webURLHolder')).toBeHidden();
  await expectSaved(world, page, 106, '4', 'completed');
});

type Killable = Awaited<ReturnType<typeof startBrowser>>;

/** A browser that keeps its files, as a person's does, and can be killed. */
async function startBrowser(server: DemoServer, folder: string) {
  // Port 0 lets the browser choose a free port, which it writes to the file DevToolsActivePort in
  // its folder.
  const options = ['--headless=new', '--no-sandbox', '--no-first-run', '--remote-debugging-port=0'];
  const told = join(folder, 'DevToolsActivePort');
  // A killed browser leaves this file behind. Without its removal, the second start would read the
  // old port at once.
  rmSync(told, { force: true });
  const chrome = spawn(findChromium(), [...options, `--user-data-dir=${folder}`, 'about:blank'], {
    stdio: 'ignore',
  });
  const kill = async () => {
    // For a process that has already ended, kill returns false. Waiting for its exit event would
    // then never end, so a second call returns at once.
    if (chrome.kill('SIGKILL')) await once(chrome, 'exit');
  };
  // The file may exist before it is complete, so this waits for the path in its second line and
  // not just for the file.
  await expect.poll(() => existsSync(told) && readFileSync(told, 'utf8')).toContain('/devtools/');
  const [port = '', path = ''] = readFileSync(told, 'utf8').split('\n');
  const browser = await chromium.connectOverCDP(`ws://127.0.0.1:${port}${path}`);
  const page = await browser.contexts()[0]?.newPage();
  if (!page) throw new Error('The browser shows no page');
  const origin = server.addressOf('b2b');
  await page.addInitScript((stored) => {
    // Init scripts also run on pages such as about:blank, where local storage can't be used.
    if (location.protocol !== 'http:') return;
    // Puts the learner's sign-in in place at each page load. Other keys stay, so what the killed
    // browser had kept about the course is still there.
    Object.assign(localStorage, stored, { closeTime: String(new Date()) });
  }, server.storedFor('learner'));
  return { page, origin, kill };
}

test('the browser is killed a second after the last page', async ({ server, world }) => {
  const folder = mkdtempSync(join(tmpdir(), 'browser-'));
  const browsers = [await startBrowser(server, folder)];
  try {
    const [{ page, origin, kill }] = browsers as [Killable];
    await page.goto(`${origin}/b2b/elearn`);
    await openCourse(page, ...phishing);
    const course = await playInPage(page);
    await tell(course, { 'core.lesson_status': 'completed' });
    await turnTo(course, '8');
    await page.waitForTimeout(1000);
    await kill();

    const again = await startBrowser(server, folder);
    browsers.push(again);
    await again.page.goto(`${origin}/b2b/elearn`);
    // The new browser plays nothing. Its visit to the course list has to deliver whatever the
    // killed one hadn't sent.
    await expectSaved(world, again.page, 106, '8', 'completed');
  } finally {
    // Covers a failure at any step: the first browser may be killed already, which its kill
    // accepts, and the second is in the list only once it has started.
    for (const { kill } of browsers) await kill();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
});
