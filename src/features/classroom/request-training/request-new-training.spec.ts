/*
 * The tests use the request page as a learner would, and judge it by the requests that were posted
 * as well as by the text on the page. The helpers of `openForm` share one client: `fill` types
 * both texts, `attach` chooses a file, and `sent` lists the posted requests in order. Server
 * failures are queued before the click that should meet them.
 */
import { classroomTrainingModuleKeys, type NewTrainingRequest } from '#protocol/classroom/paths';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { TestClient } from '#testing/test-client';

async function openForm() {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/classroomtraining/RequestNewTraining');
  const attach = async (content: BlobPart, name: string, type: string) => {
    const field = document.querySelector<HTMLInputElement>('input[type=file]');
    if (!field) throw new Error('No field for a file');
    const files = [new File([content], name, { type })];
    // The browser takes only a FileList for `files`, so the property is redefined on the element
    // itself. It has to be configurable, because a test that attaches a second file defines it
    // again.
    Object.defineProperty(field, 'files', { value: files, configurable: true });
    field.dispatchEvent(new Event('change'));
    await client.settle();
  };
  const fill = async () => {
    await client.type('Training that you would like', 'Ice rescue');
    await client.fill('#about', 'Before winter');
  };
  const sent = () =>
    client.requests.flatMap(({ body, url }) =>
      url.endsWith(classroomTrainingModuleKeys.requestNewTraining)
        ? [body as NewTrainingRequest]
        : [],
    );
  return { attach, client, fill, sent };
}

it('sends nothing while something is missing, nor when the file is refused', async () => {
  const { attach, client, fill, sent } = await openForm();
  // Two spaces must count as missing, although the field isn't empty.
  await client.type('Training that you would like', '  ');
  await client.click('Send the request');
  expect(client.text()).toContain('Enter which training you would like.');
  await fill();
  await attach('no picture', 'plan.png', 'image/png');
  await client.click('Send the request');
  expect(client.text()).toContain('Input file is not proper');
  expect(sent()).toEqual([]);
  expect(document.querySelector<HTMLInputElement>('#wanted')?.value).toBe('Ice rescue');
});

it('keeps the file that fits when another one doesn’t, and sends its path', async () => {
  const { attach, client, fill, sent } = await openForm();
  await fill();
  await attach(new Uint8Array(3_000_000), 'call.mp3', 'audio/mpeg');
  // The two sizes lie on either side of the limit: 3,000,000 bytes are accepted, one byte more is
  // refused, and the first file has to survive that.
  await attach(new Uint8Array(3_000_001), 'large.mp3', 'audio/mpeg');
  expect(client.text()).toContain('call.mp3');
  await client.click('Send the request');
  expect(sent()).toEqual([]);
  await client.click('Close'); // keeps the file that was accepted
  client.world.faults.push({
    path: classroomTrainingModuleKeys.requestNewTraining,
    times: 1,
    status: 500,
    delay: 0,
  });
  const failed = vi.spyOn(client.get(GlobalErrorHandler), 'logError');
  await client.click('Send the request');
  expect(client.text()).not.toContain('Your request has been sent');
  expect(failed.mock.lastCall?.slice(1)).toEqual([
    'request-new-traningmodule',
    'request-new-traning.omponent',
    'submit()',
  ]);
  await client.click('Send the request');
  expect(client.text()).toContain('Your request has been sent');
  const upload = client.world.journal.findLast(({ path }) => path.includes('ModuleName=TMS'));
  // Index 1, because the request that failed with status 500 is in the list too, at index 0.
  expect(sent()[1]).toMatchObject({
    RequestMessage: 'Ice rescue',
    RequestFilePath: (upload?.reply as { Value: string }).Value,
  });

  await fill();
  await client.click('Send the request');
  // An empty path shows that the reset has cleared the file along with the texts.
  expect(sent()[2]?.RequestFilePath).toBe('');
});

it('asks before another try after a lost answer, but not once the request has arrived', async () => {
  const { client, fill, sent } = await openForm();
  const path = classroomTrainingModuleKeys.requestNewTraining;
  client.world.faults.push({ path, times: 1, status: 504, delay: 0 });
  await fill();
  await client.click('Send the request');
  await client.click('Send the request');
  expect(client.text()).toContain('Do it again?');
  await client.click('Try again');
  expect(client.text()).toContain('Your request has been sent');
  await fill(); // the same request once more
  await client.click('Send the request');
  expect(client.text()).not.toContain('Do it again?');
  // The lost request, the confirmed second try and the repeated one make three. The click that led
  // to the question sent nothing.
  expect(sent()).toHaveLength(3);
});
