/*
 * Plays courses as a learner does and checks what reaches the demo server and what the portal then
 * shows. A test opens a course from the list, starts it in the page or in a window of its own,
 * acts inside the package and then ends, closes or reloads it. Results are read at both ends: from
 * the state in the page's heading, and from the server's attempts and journal, which are at hand
 * through `world`. Faults are put into `world` before the request that they are to meet.
 */
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { withdrawnOf } from '#demo-server/subjects/assignment/assignments';
import { expect, type Frame, type Page } from '@playwright/test';
import { tenantOf } from '#testing/signed-calls';
import { complete, openCourse, packageIn, playInPage, playInWindow } from './open-course';
import { speak, test } from './test';

const status = (page: Page) => page.locator('app-coursedetails .page-head .state');

test('a course runs in the portal’s window and saves what its last moment brings', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner', 'b2c');
  await page.goto('/b2c/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Securing loads');
  // The wait for the window begins before the click. Were it to begin afterwards, a window that
  // opens quickly would be missed and the test would hang until its timeout.
  const [course] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Start the course' }).click(),
  ]);
  const lesson = course.frameLocator('#courseHolder');
  await lesson.getByRole('button', { name: 'Next' }).click();
  // Without this option Playwright closes a page without running its `beforeunload` handlers. With
  // it, the call doesn't wait for the window to be gone, so the state in the portal is awaited
  // before the attempt is read.
  await course.close({ runBeforeUnload: true });

  await expect(status(page)).toContainText('In progress', { timeout: 15_000 });
  // A map lists its values in the order in which their keys were first set, so the last one is the
  // attempt added most recently.
  const attempt = [...attemptsOf(tenantOf(world, 'b2c')).values()].at(-1);
  expect(attempt?.values['cmi.core.lesson_location']).toBeTruthy();
  expect(attempt?.values['cmi.core.session_time']).toBeTruthy();
});

test('a film counts as done when it has played to its end', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Emergencies', 'Fire', 'Fire extinguishers');
  const [film] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Start the course' }).click(),
  ]);
  await expect(status(page)).toContainText('In progress', { timeout: 15_000 });
  // The event is sent by hand, so the test needn't sit through the film. It shows what the end
  // sets off, not that the film can be played.
  await film.locator('video').evaluate((video: HTMLVideoElement) => {
    video.dispatchEvent(new Event('ended'));
  });
  await expect
    .poll(() => [...attemptsOf(tenantOf(world, 'b2b')).values()].at(-1)?.status)
    .toBe('Completed');
  await film.close();
  await expect(status(page)).toContainText('Completed', { timeout: 15_000 });
});

test('a course in a window of its own outlives the page that opened it', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Forklift');
  const [course] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Continue the course' }).click(),
  ]);
  // A locator is resolved at each click, so this one still finds the button after the window's
  // reload has replaced the frame.
  const next = course.frameLocator('#courseHolder').getByRole('button', { name: 'Next' });
  await next.click();
  await course.reload();
  await next.click();
  await page.close();
  await next.click();
  await complete(await packageIn(course, '#courseHolder')); // that isn't left until the window closes

  // Looks through the attempts of the whole tenant. The place '3' is awaited after three clicks,
  // with a reload after the first and the opener closed after the second, so neither may lose the
  // count.
  const places = () =>
    [...attemptsOf(tenantOf(world, 'b2b')).values()].map(
      ({ values }) => values['cmi.core.lesson_location'],
    );
  await expect.poll(places).toContain('3');
});

test('a viewer at another site can’t lead the client elsewhere', async ({ signedInAs }) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Radio and signals', 'Shift handover');
  const start = () => page.locator('app-coursedetails .page-head button').click();
  const [viewer] = await Promise.all([page.waitForEvent('popup'), start()]);
  await viewer.waitForURL(/localhost/);
  // A window that has an opener can send it to another address. The check waits until the viewer's
  // own site has loaded, because a new window may still be blank at first.
  expect(await viewer.evaluate(() => window.opener as unknown)).toBeNull();
  await viewer.close();
  await expect(status(page)).toContainText(/In progress|Completed/, { timeout: 15_000 });
});

test('a course’s own exit closes its window, and the page that was loaded anew hears it', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Forklift');
  const { course, window } = await playInWindow(page);
  // The reload throws away whatever the page held in its scripts, its reference to the course's
  // window included. It must still learn of the completion that follows.
  await page.reload();
  await expect(status(page)).toContainText('In progress');
  await complete(course);
  // Not awaited here, since the window closes only through the next call; the wait just has to be
  // in place before it.
  const closed = window.waitForEvent('close');
  // Runs in the package's frame, whose parent offers `API`. Were there none, the optional call
  // would do nothing, and the wait for the closing would fail the test.
  await course.evaluate(() => parent.API?.LMSFinish(''));
  await closed;
  await expect(status(page)).toContainText('Completed');
});

/** Stops the service worker, as browsers do when it has had nothing to do for half a minute. */
async function sendWorkerToSleep(page: Page): Promise<void> {
  // A worker that doesn't control the page yet would leave nothing to put to sleep. The commands
  // after this belong to Chromium's debugging protocol, so the helper works in no other browser
  // engine.
  await page.waitForFunction(() => navigator.serviceWorker.controller?.state === 'activated');
  const browser = await page.context().newCDPSession(page);
  await browser.send('ServiceWorker.enable');
  await browser.send('ServiceWorker.stopAllWorkers');
}

test('a course in the page sends what its last moment brings, however often it was clicked', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Office', 'Phishing');
  // Asks for the first answer to come 300 ms late, so that the second click of the double click
  // arrives while the course is still being opened.
  world.faults.push({ path: 'v1/Scorm/InitializeUser', times: 1, status: 200, delay: 300 });
  await page.getByRole('button', { name: 'Start the course' }).dblclick();
  await page.frameLocator('#webURLHolder iframe').getByRole('button', { name: 'Next' }).click();
  // Done right before closing, so that the page's last message finds no worker running and has to
  // wake it.
  await sendWorkerToSleep(page);
  await page.close({ runBeforeUnload: true });

  const attempt = () => [...attemptsOf(tenantOf(world, 'b2b')).values()].at(-1)?.values;
  await expect.poll(attempt).toMatchObject({
    'cmi.core.lesson_location': '1',
    'cmi.core.exit': 'suspend',
  });
});

/**
 * What the package has noted in storage. Many note that they run, and continue where they find
 * that.
 */
const notes = (course: Frame) =>
  course.evaluate(() => {
    // Read before the mark is set, so the result shows only what was there earlier. The mark stays
    // behind: if a run's notes weren't cleared, the next call would return 'isRunning' instead of
    // an empty list.
    const found = Object.keys(sessionStorage);
    sessionStorage.setItem('isRunning', 'yes');
    return found;
  });

test('a package finds no notes of an earlier run, and the page keeps its own', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  const own = () => page.evaluate(() => Object.keys(sessionStorage));
  // A frame of the same origin shares this storage with its page. The key tells apart a cleaning
  // that takes only the package's notes from one that empties everything.
  await page.evaluate(() => sessionStorage.setItem('own', 'x'));
  await openCourse(page, 'Office', 'Phishing');
  expect(await notes(await playInPage(page))).toEqual([]);
  await page.getByRole('button', { name: 'Done', exact: true }).click();
  await expect.poll(own).toEqual(['own']);
  expect(await notes(await playInPage(page))).toEqual([]);
  await page.reload();
  expect(await own()).toEqual(['own']);

  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Forklift');
  const { course, window } = await playInWindow(page);
  expect(await notes(course)).toEqual([]);
  // A reload keeps a window's session storage, so the mark set just before would still be there if
  // nobody removed it.
  await window.reload();
  expect(await notes(await packageIn(window, '#courseHolder'))).toEqual([]);
});

test('a course opens its documents, also with a "#" in the name, and at a page of them', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Forklift');
  const { window } = await playInWindow(page);
  const opened = await window.evaluate(() => {
    const addresses: string[] = [];
    // Stands in for opening a window and notes the address up to nothing but its last part:
    // everything through the final slash is cut off.
    self.open = (address) => {
      addresses.push(String(address).replace(/.*\//, ''));
      return null;
    };
    for (const file of ['Plan #3.pdf', 'guide.pdf#page=3']) self.API?.showPDF?.(`docs/${file}`);
    return addresses;
  });
  // In the first name the space becomes %20 and the "#" becomes %23, for it belongs to the file.
  // In the second the "#" stays as it is, because a page number follows it.
  expect(opened).toEqual(['Plan%20%233.pdf', 'guide.pdf#page=3']);
});

test('a package stays when the learner turns to a page that doesn’t speak', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Office', 'Phishing');
  const course = await playInPage(page); // it ends its run whenever one of its pages is left
  await course.evaluate(() => location.assign('/assets/demo/crane.svg'));
  // Nothing visible marks that the package has stayed, so the test gives a wrongful closing time
  // to happen before it looks.
  await page.waitForTimeout(2500);
  await expect(page.locator('#webURLHolder')).toBeVisible();
  await page.getByRole('button', { name: 'Done', exact: true }).click();
  await expect(status(page)).toContainText('In progress');
});

test('a course’s window speaks the learner’s language', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await speak(page, 'de');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Forklift');
  // Refuses nine times over, so that the window is still waiting when its title and its message
  // are read.
  world.faults.push({ path: 'v1/Scorm/InitializeUser', times: 9, status: 500, delay: 0 });
  const [window] = await Promise.all([
    page.waitForEvent('popup'),
    page.locator('app-coursedetails .page-head button').click(),
  ]);
  await expect(window).toHaveTitle(/^Forklift/);
  await expect(window.getByText(/^Die Lernplattform antwortet noch nicht/)).toBeVisible();
});

test('a course that was taken back says so in its window', async ({ signedInAs, world }) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Forklift');
  // Withdrawn only after the course's page is open, since the learner needs its button to start
  // the course at all.
  withdrawnOf(tenantOf(world, 'b2b')).add('learner CourseIDs 103');
  // Closes its window at the end, so that the second call, which meets an empty answer, begins
  // with a new one.
  const says = async () => {
    const { window } = await playInWindow(page);
    await expect(window.getByRole('alert')).toContainText('This course isn’t open to you');
    await window.close();
  };
  await says();
  // Other servers write nothing where this one writes an empty list.
  await page.context().route('**/v1/Scorm/InitializeUser', (route) => route.fulfill({ body: '' }));
  await says();
});

test('a course that the service refuses to open keeps nobody waiting', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await openCourse(page, 'Terminal safety', 'Loads', 'Forklift');
  // With 99 refusals in store the fault doesn't run out. The number of requests in the journal
  // therefore depends on when the window gives up, and fewer than nine must do.
  world.faults.push({ path: 'v1/Scorm/InitializeUser', times: 99, status: 403, delay: 0 });
  const { window } = await playInWindow(page);
  await expect(window.getByRole('alert')).toContainText('Nothing that you do here');
  expect(world.journal.filter(({ path }) => path.includes('InitializeUser')).length).toBeLessThan(
    9,
  );
});

test('a picture that can’t be had leaves its quiet ground, no torn picture', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner');
  await page.goto('/b2b/elearn');
  await page.getByRole('link', { name: 'Radio and signals' }).click();
  const picture = page.locator('.learner-list .picture').first();
  const looksWith = async (address: string) => {
    // `decode` waits until the picture is ready and rejects if it can't be had. The rejection is
    // swallowed because the failed state is just what is to be photographed.
    await picture.evaluate(async (image: HTMLImageElement, src) => {
      image.src = src;
      await image.decode().catch(() => undefined);
    }, address);
    // The course's sign lies above a corner, and isn't drawn alike each time.
    return picture.screenshot({ style: '.signs { visibility: hidden }' });
  };
  const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';
  const failed = await looksWith('/assets/gone.png');
  // Compares the two screenshots byte by byte, so a broken-picture sign or a frame around it would
  // make them differ.
  expect(failed.equals(await looksWith(nothing))).toBe(true);
});
