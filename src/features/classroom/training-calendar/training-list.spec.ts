/*
 * Runs the page through `TestClient` and checks what happens when somebody comes back to it. One
 * test changes the demo server's data and reads the list; the other counts requests and log
 * entries.
 */
import { LoggingService } from '#core/logging.service';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { TestClient } from '#testing/test-client';

it('shows whoever comes back what has changed meanwhile, and the same as before without a network', async () => {
  const client = new TestClient({ user: 'learner' });
  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  await client.open('/b2b/classroomtraining');
  const first = () => document.querySelector('app-training-item')?.textContent;
  expect(first()).toContain('Accepted');
  // Changes the answer on the server only, so the page can't show it before it loads again.
  for (const { participants } of batchesOf(client.tenant)) {
    const part = participants.get(learner);
    if (part) participants.set(learner, { ...part, user: 'Cancelled' });
  }
  // The failed reload must come first, while the old rows still show: they have to stay.
  client.online = false;
  await client.comeBack();
  expect(first()).toContain('Accepted');

  client.online = true;
  await client.comeBack();
  expect(first()).toContain('You can’t come');
});

it('loads the calendar anew for whoever comes back once it shows, and notes only what he asks for', async () => {
  const client = new TestClient({ user: 'learner' });
  const noted = vi.spyOn(client.get(LoggingService), 'setEventlog');
  const steps = [
    () => client.open('/b2b/classroomtraining'),
    () => client.comeBack(),
    () => client.click('Month'),
    () => client.click('Week'),
    () => client.comeBack(),
    () => client.click('List'),
  ];
  const counts = [];
  for (const step of steps) {
    await step();
    const path = `${classroomTrainingModuleKeys.calenderData}?`;
    counts.push([
      client.requests.filter(({ url }) => url.includes(path)).length,
      noted.mock.calls.filter(([, , action]) => action === 'Load the calendar').length,
    ]);
  }
  // Totals after each step, as requests and then notes. The first return leaves the calendar's
  // rows old, so "Month" loads them; "List" loads again and is noted.
  expect(counts).toEqual([
    [1, 1],
    [1, 1],
    [2, 1],
    [2, 1],
    [3, 1],
    [4, 2],
  ]);
});
