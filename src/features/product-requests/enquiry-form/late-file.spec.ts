/*
 * Checks that submitting an enquiry during an upload shows a message to wait, which goes away by
 * itself once the file is there. The reply is held back for a second so that this state lasts long
 * enough to be seen.
 */
import { FileStore } from '#core/file-store';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';

it('says that the submission waits for a file, until that has arrived', async () => {
  const client = new TestClient({ user: 'cm', tenant: 'calculator' });
  await client.open('/b2b/xrq/newproduct');
  await client.click('Next');
  await client.tick('No');
  await client.click('Next');
  await client.click('Next');
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 1000 });
  void chooseFile(client, new File(['%PDF'], 'hinge.pdf', { type: 'application/pdf' }));
  // Choosing the file isn't awaited, so the click must wait until the upload is listed.
  await expect.poll(client.get(FileStore).uploads).toHaveLength(1);
  await client.click('Submit');
  const message = 'Wait until the file has arrived.';
  expect(client.text()).toContain(message);
  await expect.poll(() => client.text(), { timeout: 4000 }).not.toContain(message);
});
