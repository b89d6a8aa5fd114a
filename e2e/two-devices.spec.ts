/*
 * Checks that a course left open takes up the place that another device has stored since, and
 * still hands in its own result. Each row of the list becomes a test, for a course in the page or
 * in a window, on a phone, with the app closed or with a stalling service. The learner first comes
 * back with nothing changed, and the course must stay as it is; then the stored values change, and
 * the course must move on to them.
 */
import { expect, type Page } from '@playwright/test';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { openCourse, packageIn, playInPage, playInWindow, tell, turnTo } from './open-course';
import { test } from './test';

/** Comes back to a page after a while, as far as the browser's pages can tell. */
async function comeBack(page: Page): Promise<void> {
  // Every page has a clock of its own, so all are put 100 seconds ahead. The new clock wraps the
  // last one, so a second call makes it 200.
  for (const one of page.context().pages()) {
    await one.evaluate(() => {
      const now = Date.now.bind(Date);
      Date.now = () => now() + 100_000;
    });
  }
  await page.evaluate(() =>
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true })),
  );
}

const placeIn = (page: Page) =>
  page.evaluate(() => window.API?.LMSGetValue('cmi.core.lesson_location')).catch(() => ''); // it loads

const forklift = [103, ['Terminal safety', 'Loads', 'Forklift']] as const;
for (const [where, [id, way], query = '', isAlone = false, isLate = false] of [
  ['in the page', [106, ['Office', 'Phishing']]],
  ['in a window', forklift],
  ['in a window whose app has closed', forklift, '', true],
  ["in a phone's window", forklift, '?phone=android'],
  ["in a phone's window, while the service stalls,", forklift, '?phone=android', false, true],
] as const) {
  test(`a course that is still open ${where} goes on where its learner is after another device`, async ({
    signedInAs,
    world,
  }) => {
    const page = await signedInAs('learner');
    await page.goto(`/b2b/elearn${query}`);
    // A phone asks for permissions first.
    if (query) await page.getByRole('button', { name: 'Close' }).click();
    await openCourse(page, ...way);
    const run =
      id === 103 ? await playInWindow(page) : { window: page, course: await playInPage(page) };
    const { course, window } = run;
    await turnTo(course, '2');
    await tell(course, { 'core.score.raw': '10' }); // this is sent at once
    const { person } = accountOf(world, 'b2b', 'learner');
    const stored = () => attemptsOf(tenantOf(world, 'b2b')).get(`${person.id} ${id}`)?.values;
    await expect.poll(stored).toMatchObject({ 'cmi.core.lesson_location': '2' });

    if (isAlone) await page.close();
    await comeBack(window);
    await window.waitForTimeout(1000);
    // Loading the course anew would have replaced its frame, which mustn't happen while nothing
    // has changed elsewhere.
    expect(course.isDetached()).toBe(false);
    expect(await placeIn(window)).toBe('2');

    const elsewhere = { 'cmi.core.lesson_location': '4', 'cmi.suspend_data': 'answers up to 4' };
    // Plays the other device by changing the stored attempt directly, without a word to the open
    // page.
    Object.assign(stored() ?? {}, elsewhere);
    // Some courses tell their page and result only as they are left, and all tell their time then.
    await course.evaluate(() => {
      const { API } = parent;
      // Runs as the old course is unloaded. Its page 3 mustn't overwrite the 4 from elsewhere,
      // while its status and time have to be kept.
      addEventListener('pagehide', () => {
        API?.LMSSetValue('cmi.core.lesson_location', '3');
        API?.LMSSetValue('cmi.core.lesson_status', 'completed');
        API?.LMSSetValue('cmi.core.session_time', '00:07:00');
      });
    });
    const path = 'v1/Scorm/UserKeyValues';
    if (isLate) world.faults.push({ path, times: 1, status: 503, delay: 14_000 });
    await comeBack(window);
    await expect.poll(() => placeIn(window)).toBe('4');
    await (id === 103 ? packageIn(window, '#courseHolder') : undefined);
    const result = { 'cmi.core.lesson_status': 'completed', 'cmi.core.session_time': '00:07:00' };
    await expect.poll(stored).toMatchObject({ ...elsewhere, ...result });
  });
}
