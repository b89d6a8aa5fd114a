/*
 * Drives the scheduler page through a test client, from saving a schedule to the question before
 * its deletion. The question should quote the text if it can be fetched, and still appear if it
 * can't.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Communication } from '#protocol/communication/paths';
import { TestClient } from '#testing/test-client';

it('lists a schedule whose answer got lost, and tells what it says before it is deleted', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('communication/scheduler');
  await client.tick('SMS');
  await client.tick('{{UserName}}');
  const path = Communication.CreateUpdateTemplates;
  // The save takes effect although its answer is a 504, so the schedule must turn up in the list.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Save');
  const { questions } = client.get(ConfirmDialogService);
  const label = /^Delete: [\dA-F-]{36}$/;
  const abouts = [];
  // An answer, a failure, and an answer after 9000 ms, well beyond the component's limit of 3000.
  for (const [status, delay] of [
    [200, 0],
    [500, 0],
    [200, 9000],
  ] as const) {
    client.world.faults.push({
      path: Communication.GetTemplateDetails,
      times: 1,
      status,
      delay,
    });
    const buttons = [...client.element().querySelectorAll<HTMLElement>('tbody button')];
    buttons.find(({ ariaLabel }) => label.test(ariaLabel ?? ''))?.click();
    await client.settle();
    abouts.push(questions()[0]?.about);
    // Declining keeps the schedule, so the next round can ask about it again.
    questions()[0]?.answer(false);
  }
  expect(abouts).toEqual(['“{{UserName}}”', '', '']);
});
