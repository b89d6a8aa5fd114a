/*
 * Runs the calendar page against the demo server at phone width, with a training four months
 * ahead.
 */
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { TestClient } from '#testing/test-client';

it('shows on phones what is on in a later month, also on the way back, and weeks and days as lists', async () => {
  // Set before the page opens, since the view measures the width when it is created; 390 is below
  // its limit of 768.
  vi.stubGlobal('innerWidth', 390);
  const client = new TestClient({ user: 'learner' });
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  const batch = batchesOf(client.tenant).find(({ participants }) => participants.has(learner));
  const now = new Date();
  const later = (day: number, hour: number) =>
    new Date(now.getFullYear(), now.getMonth() + 4, day, hour);
  const [start, end] = [later(1, 9), later(3, 10)];
  // Gives the learner's batch a single session, from 09:00 on the 1st to 10:00 on the 3rd.
  Object.assign(batch ?? {}, { sessions: [{ ...batch?.sessions[0], start, end }] });
  await client.open('/b2b/classroomtraining');
  await client.click('Month');
  // One step per month, to reach the session's month.
  for (let i = 0; i < 4; i++) {
    document.querySelector<HTMLElement>('#nextbtn')?.click();
    await client.settle();
    await client.settle();
  }
  const below = () => document.querySelector('.on-day')?.textContent;
  expect(below()).toContain(batch?.name);
  document.querySelector<HTMLElement>('.on-day button')?.click();
  await client.settle();
  // Opening the training takes the list below the month away; the breadcrumb must bring back the
  // same month.
  expect(below()).toBeUndefined();
  document.querySelector<HTMLElement>('app-base-breadcrumbs button')?.click();
  await client.settle();
  await client.settle();
  expect(below()).toContain(batch?.name);
  for (const view of ['Week', 'Day']) {
    await client.click(view);
    const day = document.querySelector('#m_calendarbase [role=listitem]');
    expect(day?.textContent).toContain(batch?.name);
    expect(day?.textContent).toMatch(/09:00\s*–\s*10:00/); // the session goes on for two more days
  }
  // Puts the real width back for later tests.
  vi.unstubAllGlobals();
});
