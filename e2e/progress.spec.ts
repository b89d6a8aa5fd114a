/*
 * Checks that place, answers and status of a course reach the server whatever gets in the way, and
 * that the device keeps nothing afterwards. An entry of the table pairs the last place expected in
 * each course with the steps that lead there; the loop opens a course, runs the steps and calls
 * expectSaved for these places. Steps shape the server's replies through world.faults and read its
 * journal to know when to go on. The last test starts browsers of its own, since it kills one and
 * opens another on the same profile.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import type { Fault, World } from '#demo-server/world';
import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { complete, openCourse, playInPage, playInWindow, tell, turnTo } from './open-course';
import { startBrowser } from './killable-browser';
import { leftOnDevice } from './left-on-device';
import { test } from './test';

/** Courses with their ids and topics. One plays in the page, the other in a window of its own. */
const courses = {
  phishing: { id: 106, way: ['Office', 'Phishing'] },
  forklift: { id: 103, way: ['Terminal safety', 'Loads', 'Forklift'] },
};
type Course = keyof typeof courses;
const path = 'v1/Scorm/UserKeyValues';

async function open(page: Page, course: Course): Promise<void> {
  await page.goto('/b2b/elearn');
  await openCourse(page, ...courses[course].way);
}

const done = (page: Page) => page.getByRole('button', { name: 'Done', exact: true }).click();
const close = (window: Page) => window.close({ runBeforeUnload: true });

/**
 * The spread comes last and may turn the refusal into something else: { times: 1, status: 200,
 * wait: 3000 } makes one post slow without failing it.
 */
function fail(world: World, fault: Partial<Fault> = {}): void {
  world.faults.push({ path, times: 999, status: 500, delay: 0, ...fault });
}

const posts = (world: World) =>
  world.journal
    .filter((entry) => entry.path === path)
    .map(({ body }) => body as ScormUserKeyValues);

/** Lets the server work again, once the page has told of the failure. */
async function recover(world: World, page: Page): Promise<void> {
  // The faults stay until the page has shown its message and the report has been posted, so both
  // happen while saving still fails. Fewer than 15 posts by then means that the page doesn't send
  // without pause. The new load then has to pick up what is left.
  await expect(page.getByText('Your progress is safe on this device')).toBeVisible();
  const hasMail = () => world.journal.some((entry) => entry.path.includes('sendException'));
  await expect.poll(hasMail).toBe(true);
  expect(posts(world).length).toBeLessThan(15);
  world.faults.length = 0;
  await page.goto('/b2b/elearn');
}

/** What the device still stores of any course's progress. */
const left = (page: Page) => leftOnDevice(page, 'cmi.');

/**
 * Waits until place, answers and status have reached the server, and nothing is left on the device.
 */
async function expectSaved(world: World, page: Page, course: Course, place: string): Promise<void> {
  const { person } = accountOf(world, 'b2b', 'learner');
  const key = `${person.id} ${courses[course].id}`;
  const values = () => attemptsOf(tenantOf(world, 'b2b')).get(key)?.values;
  const saved = {
    'cmi.core.lesson_location': place,
    'cmi.suspend_data': `answers up to ${place}`,
    'cmi.core.lesson_status': 'completed',
  };
  await expect.poll(values).toMatchObject(saved);
  await expect.poll(() => left(page)).toEqual([]);
  // The values are read again once the device is empty, since sending what was left could have put
  // an older place over the right one.
  expect(values()).toMatchObject(saved);
}

async function fillStorage(page: Page): Promise<void> {
  await page.evaluate(() => {
    // A refused text is halved until nothing is left: 1,000,000 characters, then 500,000, and at
    // last one, whose slice is empty and ends the loop. n rises after a failure too, so no entry
    // is overwritten.
    for (let text = 'x'.repeat(1_000_000), n = 0; text; n++) {
      try {
        localStorage.setItem(`full ${n}`, text);
      } catch {
        text = text.slice(Math.ceil(text.length / 2));
      }
    }
  });
}

interface Attack {
  /** The learner's page, which shows the course. */
  readonly page: Page;
  /** Another page in the same browser. */
  readonly other: Page;
  readonly world: World;
}

/** What happens during the courses: the last place in each, and the steps. */
const attacks: Readonly<
  Record<string, [Partial<Record<Course, string>>, (attack: Attack) => Promise<void>]>
> = {
  'in the page, refused until the mail has arrived': [
    { phishing: '7' },
    async ({ page, world }) => {
      const course = await playInPage(page);
      fail(world);
      await turnTo(course, '7');
      await complete(course);
      await done(page);
      await recover(world, page);
    },
  ],
  'in a window, refused until the mail has arrived': [
    { forklift: '7' },
    async ({ page, world }) => {
      const { course, window } = await playInWindow(page);
      fail(world);
      await turnTo(course, '7');
      await complete(course);
      await close(window);
      await recover(world, page);
    },
  ],
  'a score that takes 3 seconds, then two pages and the end': [
    { forklift: '6' },
    async ({ page, world }) => {
      const { course, window } = await playInWindow(page);
      // The first post hangs for three seconds, while two places, the status and the closing of
      // the window follow.
      fail(world, { times: 1, status: 200, wait: 3000 });
      await tell(course, { 'core.score.raw': '80' });
      await turnTo(course, '5');
      await turnTo(course, '6');
      await complete(course);
      await close(window);
      await page.waitForTimeout(4000);
      const last = posts(world).filter(({ obj }) => obj['cmi.core.session_time']);
      expect(last).toHaveLength(1); // or the time would count twice
    },
  ],
  'taken, but answered with an error': [
    { phishing: '4' },
    async ({ page, world }) => {
      const course = await playInPage(page);
      // Three posts are answered with 500, so values may be sent repeatedly and must still end at
      // place 4.
      fail(world, { times: 3, acts: true });
      await complete(course);
      await turnTo(course, '4');
      await done(page);
    },
  ],
  'the same course in two windows, the idle one closed last': [
    { forklift: '9' },
    async ({ other, page, world }) => {
      await open(other, 'forklift');
      const idle = await playInWindow(other);
      const busy = await playInWindow(page);
      await turnTo(busy.course, '8');
      await complete(busy.course);
      await turnTo(busy.course, '9');
      await close(busy.window);
      // The save is confirmed before the idle window closes; the loop checks it again afterwards,
      // when that window has had two seconds to send something.
      await expectSaved(world, page, 'forklift', '9');
      await close(idle.window);
      await page.waitForTimeout(2000);
    },
  ],
  'local storage is full, and an idle window of the same course is closed last': [
    { forklift: '9' },
    async ({ other, page }) => {
      await open(other, 'forklift');
      // Pages of one origin share local storage, so filling it here fills it for the other page
      // and both windows.
      await fillStorage(page);
      const idle = await playInWindow(other);
      const busy = await playInWindow(page);
      await complete(busy.course);
      await turnTo(busy.course, '9');
      await close(busy.window);
      await close(idle.window);
      await page.waitForTimeout(2000);
    },
  ],
  'another page still sends an older place when the window closes': [
    { forklift: '7' },
    async ({ other, page, world }) => {
      const { course, window } = await playInWindow(page);
      await complete(course);
      await expect.poll(() => posts(world).length).toBeGreaterThan(0);
      // With everything sent and nothing left, the place 3 set next is the only thing waiting on
      // the device.
      await expect.poll(() => left(page)).toEqual([]);
      await turnTo(course, '3'); // this isn't urgent, so it isn't sent yet
      fail(world, { times: 1, status: 200, wait: 5000 });
      await other.goto('/b2b/elearn');
      // The count falls to 0 when a request uses the fault up, which shows that a post is on its
      // way and held for five seconds while 7 is set.
      await expect.poll(() => world.faults.at(-1)?.times).toBe(0);
      await turnTo(course, '7');
      await close(window);
      await page.waitForTimeout(6000);
    },
  ],
  'two courses at once, all refused until both have ended': [
    { forklift: '44', phishing: '4' },
    async ({ other, page, world }) => {
      await open(other, 'phishing');
      fail(world);
      const inPage = await playInPage(other);
      const { course, window } = await playInWindow(page);
      for (const place of ['2', '3', '4']) {
        // The courses get different places, from 2 and 22 up to 4 and 44, so values that end up in
        // the wrong course show.
        await Promise.all([turnTo(inPage, place), turnTo(course, place + place)]);
      }
      await Promise.all([complete(inPage), complete(course)]);
      await Promise.all([done(other), close(window)]);
      await page.waitForTimeout(2000);
      world.faults.length = 0;
      await page.goto('/b2b/elearn');
    },
  ],
  'local storage is full': [
    { forklift: '7' },
    async ({ page }) => {
      await page.goto('/b2b/elearn');
      await page.locator('app-learner-list strong').first().waitFor();
      await fillStorage(page);
      await openCourse(page, ...courses.forklift.way);
      const { course, window } = await playInWindow(page);
      await turnTo(course, '3');
      await complete(course);
      await turnTo(course, '7');
      await close(window);
    },
  ],
  'local storage is full, and the window closes before the database has its last record': [
    { forklift: '7' },
    async ({ page, world }) => {
      await page.goto('/b2b/elearn');
      await page.locator('app-learner-list strong').first().waitFor();
      await fillStorage(page);
      await openCourse(page, ...courses.forklift.way);
      const { course, window } = await playInWindow(page);
      await complete(course);
      await expect.poll(() => posts(world).length).toBeGreaterThan(0);
      await expect.poll(() => left(page)).toEqual([]);
      await turnTo(course, '3'); // this isn't urgent, so it isn't sent yet
      await expect.poll(async () => (await left(page)).join()).toContain('up to 3');
      // The override counts for this window's own database objects, not for those of the app's
      // page. The record of place 3 stays in the database, and 7 has to arrive in another way.
      await window.evaluate(() => {
        IDBObjectStore.prototype.put = () => {
          throw new DOMException('The window closes', 'AbortError');
        };
      });
      await turnTo(course, '7');
      // Meanwhile the app looks for progress that is left.
      fail(world, { times: 1, status: 200, wait: 1000 });
      await close(window);
    },
  ],
  'only the database has kept it, which opens late': [
    { phishing: '7' },
    async ({ page, world }) => {
      const course = await playInPage(page);
      fail(world);
      await turnTo(course, '7');
      await complete(course);
      await done(page);
      await expect(page.getByText('Your progress is safe on this device')).toBeVisible();
      await page.addInitScript(() => {
        const open = indexedDB.open.bind(indexedDB);
        // Gives the request an onsuccess setter that passes the event on five seconds late. Code
        // that listens with addEventListener instead would not be delayed.
        IDBFactory.prototype.open = (...asked) =>
          Object.defineProperty(open(...asked), 'onsuccess', {
            set(this: IDBOpenDBRequest, hear: () => void) {
              this.addEventListener('success', () => setTimeout(hear, 5000));
            },
          });
      });
      // Removes the copies in local storage, so the next page finds the progress in the database
      // or not at all.
      await page.evaluate(() => {
        const names = Object.keys(localStorage).filter((name) =>
          name.startsWith('waitingProgress'),
        );
        for (const name of [...names, 'UserKeyValues']) localStorage.removeItem(name);
      });
      world.faults.length = 0;
      await page.goto('/b2b/elearn');
    },
  ],
  '"Exit" in a package that runs in the page': [
    { phishing: '4' },
    async ({ page }) => {
      const course = await playInPage(page);
      await complete(course);
      await turnTo(course, '4');
      // The timeout lets evaluate return first; finishing may remove the frame, and a call still
      // running in it would fail.
      await course.evaluate(() => void setTimeout(() => window.parent.API?.LMSFinish('')));
      await expect(page.locator('#webURLHolder')).toBeHidden();
      await expect(page.locator('.page-head .state')).toContainText('Completed');
    },
  ],
};

for (const [name, [places, attack]] of Object.entries(attacks)) {
  test(`loses no progress: ${name}`, async ({ signedInAs, world }) => {
    const page = await signedInAs('learner');
    const other = await page.context().newPage();
    // Where both courses are named, page shows the forklift course, and the steps open the other
    // one in the second page.
    await open(page, 'forklift' in places ? 'forklift' : 'phishing');
    await attack({ page, other, world });
    for (const [course, place] of Object.entries(places)) {
      await expectSaved(world, page, course as Course, place);
    }
  });
}

test('loses no progress: the browser is killed a second after the last page', async ({
  server,
  world,
}) => {
  // The profile lives in a folder of its own, so what the killed browser had stored is there for
  // the second one.
  const folder = mkdtempSync(join(tmpdir(), 'browser-'));
  const { kill, page } = await startBrowser(server, folder);
  try {
    await openCourse(page, ...courses.phishing.way);
    const course = await playInPage(page);
    await complete(course);
    await page.evaluate(() => {
      // The real clock is bound first, as the replacement calls it. A time taken from it for place
      // 8 lies 3,600,000 ms, an hour, back and so before the status, though the place is newer.
      const now = Date.now.bind(Date);
      Date.now = () => now() - 3_600_000; // the clock is set back
    });
    await turnTo(course, '8');
    await page.waitForTimeout(1000);
  } finally {
    await kill();
  }
  const again = await startBrowser(server, folder);
  try {
    // The test takes no further step in the second browser, so its start has to be enough to send
    // what is left.
    await expectSaved(world, again.page, 'phishing', '8');
  } finally {
    await again.kill();
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
});
