import { execFileSync } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium, expect, type Locator, type Page } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import type { Fault, World } from '#demo-server/world';
import { tenantOf } from '#testing/signed-calls';
import { findChromium } from '#tools/find-chromium';
import { stayAlive, test } from './test';

/** A course that runs in the page, and one that runs in a window of its own. */
const courses = {
  page: { id: 106, way: ['Office', 'Phishing'] },
  window: { id: 103, way: ['Terminal safety', 'Loads', 'Forklift'] },
};
type Place = keyof typeof courses;

/** The course as the learner sees it: his steps, and what ends it. */
interface Running {
  readonly next: (times: number) => Promise<void>;
  readonly frame: Locator;
  readonly end: () => Promise<void>;
  readonly page: Page;
}

async function goTo(page: Page, place: Place): Promise<void> {
  await page.goto('/b2b/elearn');
  for (const name of courses[place].way) {
    await page.locator('app-learner-list:visible strong', { hasText: name }).first().click();
  }
}

async function start(page: Page, place: Place): Promise<Running> {
  if (!page.url().includes('/details/')) await goTo(page, place);
  const button = page.getByRole('button', { name: /^(Start|Continue|Open) the course/ });
  const isPage = place === 'page';
  const opened = isPage ? page : page.waitForEvent('popup');
  await button.click();
  const shown = await opened;
  const frame = shown.locator(isPage ? '#webURLHolder iframe' : '#courseHolder');
  const next = frame.contentFrame().getByRole('button', { name: 'Next' });
  return {
    page: shown,
    frame,
    next: async (times) => {
      for (let n = 0; n < times; n++) await next.click();
    },
    end: () =>
      isPage
        ? page.getByRole('button', { name: 'Done' }).click()
        : shown.close({ runBeforeUnload: true }),
  };
}

const posts = 'v1/Scorm/UserKeyValues';

function fail(world: World, fault: Partial<Fault>): void {
  world.faults.push({ path: posts, times: 1, status: 500, delay: 0, ...fault });
}

function placeOf(world: World, place: Place): string | undefined {
  const { person } = tenantOf(world, 'b2b').accounts.find(
    ({ person: { UserCode } }) => UserCode === 'learner',
  ) as { person: { id: number } };
  const attempt = attemptsOf(tenantOf(world, 'b2b')).get(`${person.id} ${courses[place].id}`);
  return attempt?.values['cmi.core.lesson_location'];
}

/** What the browser still holds back for the server. */
const left = (page: Page) =>
  page.evaluate(() =>
    Object.entries(localStorage)
      .filter(([key, value]) => /^(waitingProgress|UserKeyValues)/.test(key) && value)
      .map(([key]) => key),
  );

async function arrives(world: World, page: Page, place: Place, location: string): Promise<void> {
  await expect.poll(() => placeOf(world, place), { timeout: 60_000 }).toBe(location);
  await expect.poll(() => left(page)).toEqual([]);
}

for (const place of ['page', 'window'] as const) {
  test(`progress outlives a server that refuses it but takes mails: in a ${place}`, async ({
    signedInAs,
    world,
  }) => {
    const page = await signedInAs('learner');
    const course = await start(page, place);
    await course.next(1);
    fail(world, { times: 1000 });
    await course.next(1);
    await course.end();
    await expect.poll(() => world.outbox.length).toBeGreaterThan(0);
    expect(await left(page)).not.toEqual([]);
    const before = world.journal.filter(({ path }) => path === posts).length;
    expect(before).toBeLessThan(16);

    world.faults.splice(0);
    await page.reload();
    await arrives(world, page, place, '2');
  });
}

test('a score that takes long doesn’t overtake what follows', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  const course = await start(page, 'window');
  await course.next(1);
  fail(world, { status: 200, wait: 3000 });
  await course.frame.evaluate(() => window.API?.LMSSetValue('cmi.core.score.raw', '50'));
  await course.next(2);
  await course.frame.evaluate(() => window.API?.LMSSetValue('cmi.core.score.raw', '60'));
  await page.waitForTimeout(4000);
  expect(placeOf(world, 'window')).toBe('3');
  await course.end();
  await arrives(world, page, 'window', '3');
});

test('a post that was taken, but answered with an error, arrives', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  const course = await start(page, 'page');
  fail(world, { acts: true });
  await course.next(2);
  await course.end();
  await arrives(world, page, 'page', '2');
});

test('an idle window of the same course, closed last, changes nothing', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  const other = await page.context().newPage();
  const idle = await start(other, 'window');
  await expect(idle.frame.contentFrame().locator('h1')).toBeVisible();
  const busy = await start(page, 'window');
  await busy.next(3);
  await busy.end();
  await arrives(world, page, 'window', '3');
  await idle.end();
  await page.waitForTimeout(2000);
  expect(placeOf(world, 'window')).toBe('3');
});

test('two courses at once lose nothing while the server refuses all', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  const other = await page.context().newPage();
  const first = await start(page, 'window');
  const second = await start(other, 'page');
  fail(world, { times: 1000 });
  for (let n = 0; n < 2; n++) {
    await first.next(1);
    await second.next(1);
  }
  await first.end();
  await second.end();
  await page.waitForTimeout(1000);
  world.faults.splice(0);
  await page.reload();
  await arrives(world, page, 'window', '2');
  await arrives(world, page, 'page', '2');
});

test('a course runs although local storage is full', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await goTo(page, 'window');
  await expect(page.getByRole('button', { name: 'the course' })).toBeVisible();
  await page.evaluate(() => {
    for (let size = 1_000_000; size >= 1; size = Math.floor(size / 2)) {
      try {
        for (let n = 0; ; n++) localStorage.setItem(`full-${size}-${n}`, 'x'.repeat(size));
      } catch {
        // the rest is filled with smaller ones
      }
    }
  });
  const course = await start(page, 'window');
  await expect(course.page.getByRole('alert')).toContainText('cannot be kept');
  await course.next(2);
  await expect.poll(() => placeOf(world, 'window')).toBe('2');
});

test('"Finish" in a package that runs in the page ends it', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  const course = await start(page, 'page');
  await course.next(1);
  await course.frame
    .contentFrame()
    .locator('body')
    .evaluate(() => {
      window.parent.API?.LMSSetValue('cmi.core.lesson_status', 'completed');
      window.parent.API?.LMSFinish('');
    });
  await expect(course.frame).toHaveCount(0);
  await arrives(world, page, 'page', '1');
  await expect(page.locator('.page-head .state')).toContainText('Completed');
});

test('a browser that is killed loses nothing', async ({ browser, server, world }) => {
  const folder = mkdtempSync(join(tmpdir(), 'killed-browser-'));
  const open = () =>
    chromium.launchPersistentContext(folder, {
      executablePath: findChromium(),
      baseURL: server.addressOf('b2b'),
    });
  const learner = await server.visit(browser, 'learner');
  const { origins } = await learner.storageState();
  const signedIn = await open();
  const entry = await signedIn.newPage();
  await entry.goto('/demo');
  await entry.evaluate((entries) => {
    for (const { name, value } of entries) localStorage.setItem(name, value);
  }, origins[0]?.localStorage ?? []);
  await signedIn.close(); // writes to disk whatever is stored

  const killed = await open();
  await stayAlive(killed);
  const course = await start(await killed.newPage(), 'window');
  fail(world, { times: 10_000 });
  await course.next(3);
  await course.page.waitForTimeout(1000);
  execFileSync('pkill', ['-9', '-f', folder]);
  world.faults.splice(0);

  const again = await open();
  await stayAlive(again);
  const page = await again.newPage();
  await page.goto('/b2b/elearn');
  await arrives(world, page, 'window', '3');
  await again.close();
});
