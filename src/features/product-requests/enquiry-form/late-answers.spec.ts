/*
 * Checks what an enquiry form does when replies come late or the enquiry changes elsewhere. Delays
 * are put into the faults of the test client's world, which gives a test time to click, leave or
 * answer a question while a request is still under way. The last test instead changes the demo
 * server's record behind an open list.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { FileStore } from '#core/file-store';
import { requestsOf } from '#demo-server/subjects/product-requests/store';
import { XrqEnquiryStatus } from '#protocol/product-requests/enquiries';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';

/** Opens a new enquiry with a file that takes a second to arrive. */
async function openWithFile(): Promise<TestClient> {
  const client = new TestClient({ user: 'cm', tenant: 'calculator' });
  await client.open('/b2b/xrq/newproduct');
  await client.click('Next');
  await client.tick('No');
  await client.click('Next');
  await client.click('Next');
  // Has to be set before the file is chosen, since it applies to one request: the reply succeeds,
  // but a second late.
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 1000 });
  void chooseFile(client, new File(['%PDF'], 'hinge.pdf', { type: 'application/pdf' }));
  // The choice isn't awaited, so this makes sure that the upload has begun before a test goes on.
  await expect.poll(client.get(FileStore).uploads).toHaveLength(1);
  return client;
}

it('says that the submission waits for a file, until that has arrived', async () => {
  const client = await openWithFile();
  await client.click('Submit');
  const message = 'Wait until the file has been uploaded.';
  expect(client.text()).toContain(message);
  await expect.poll(() => client.text(), { timeout: 4000 }).not.toContain(message);
});

it('keeps the enquiry in the address for whoever stays with his file', async () => {
  const client = await openWithFile();
  const address = location.pathname;
  const { questions } = client.get(ConfirmDialogService);
  // Not awaited yet, because leaving waits for the answer to the question that it raises.
  const left = client.open('/b2b/home');
  await expect.poll(questions).toHaveLength(1);
  questions()[0]?.answer(false);
  await left;
  expect(location.pathname).toBe(address);
  expect(address).toMatch(/ENQ\d+\/1$/);
});

it('leaves the next page its address when a withdrawal is answered late', async () => {
  const client = new TestClient({ user: 'cm', tenant: 'calculator' });
  await client.open('/b2b/xrq/newproduct');
  const path = 'BrenholtXRQ/Admin/Enquiry/SaveProductEnquiryStatus';
  client.world.faults.push({ path, times: 1, status: 200, delay: 1000 });
  await client.click('Withdraw');
  client.get(ConfirmDialogService).questions()[0]?.answer(true);
  await client.open('/b2b/home');
  // The message still comes after the page was left, whereas the address must not change any more.
  // The timeout exceeds the delay of one second.
  await expect.poll(() => client.text(), { timeout: 4000 }).toContain('The enquiry is withdrawn.');
  expect(location.pathname).not.toContain('ENQ');
});

it('opens from the list with the status that a colleague has given it meanwhile', async () => {
  const client = new TestClient({ user: 'cm', tenant: 'calculator' });
  await client.open('/b2b/xrq');
  const [enquiry] = requestsOf(client.tenant).enquiries;
  // Changes the stored record itself, so the list on the screen still has the old status until the
  // client comes back.
  Object.assign(enquiry ?? {}, { EnquiryStatus_Id: XrqEnquiryStatus.CM_Enquiry_Withdrawn });
  await client.comeBack();
  await client.click(enquiry?.EnquiryCode ?? '');
  expect(client.text()).toContain('can only be read');
});
