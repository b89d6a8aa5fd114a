import type { Frame, Page } from '@playwright/test';

/** Opens a course from the list of topics, by the names on the way. */
export async function openCourse(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) {
    await page.locator('app-learner-list:visible strong', { hasText: name }).first().click();
  }
}

/** Starts a course that plays in the page. */
export async function playInPage(page: Page): Promise<Frame> {
  await page.locator('app-coursedetails .page-head button').click();
  return packageIn(page, '#webURLHolder iframe');
}

/** Starts a course that plays in a window of its own. */
export async function playInWindow(page: Page): Promise<{ window: Page; course: Frame }> {
  const [window] = await Promise.all([
    page.waitForEvent('popup'),
    page.locator('app-coursedetails .page-head .ant-btn-primary').click(),
  ]);
  return { window, course: await packageIn(window, '#courseHolder') };
}

export async function packageIn(page: Page, frame: string): Promise<Frame> {
  await page.frameLocator(frame).locator('main h1').waitFor();
  const found = await (await page.locator(frame).elementHandle()).contentFrame();
  if (!found) throw new Error('No course plays');
  return found;
}

/** Sets values in the course's SCORM interface. */
export async function tell(course: Frame, values: Readonly<Record<string, string>>): Promise<void> {
  await course.evaluate((told) => {
    for (const [element, value] of Object.entries(told)) {
      window.parent.API?.LMSSetValue(`cmi.${element}`, value);
    }
    window.parent.API?.LMSCommit('');
  }, values);
}

export const turnTo = (course: Frame, place: string) =>
  tell(course, { 'core.lesson_location': place, suspend_data: `answers up to ${place}` });
export const complete = (course: Frame) => tell(course, { 'core.lesson_status': 'completed' });

/** Starts a downloaded course. */
export async function playOnPhone(page: Page): Promise<Frame> {
  await page.locator('app-coursedetails .page-head button').click();
  return packageIn(page, '#offlinecourseHolder');
}
