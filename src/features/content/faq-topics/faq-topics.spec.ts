/*
 * Tests the page of FAQ topics against the demo server. Tests open it as an administrator through
 * openTopics and work it by its visible texts. They then check the tenant's data, what the page
 * shows or which requests went out. Slow uploads and empty replies are staged after the page has
 * loaded, so that the list itself still arrives.
 */
import { of } from 'rxjs';
import { FileStore } from '#core/file-store';
import { faqOf } from '#demo-server/subjects/content/faq-topics';
import { FAQAdmin } from '#protocol/content/paths';
import { faq } from '#protocol/home/paths';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { FaqAdminService } from '../faq-admin.service';

/**
 * `topic` searches the tenant's data anew at each call, so it sees what a save has changed. After
 * a change of name, the old name finds nothing.
 */
async function openTopics() {
  const client = new TestClient({ user: 'admin' });
  await client.open('/admin/subpagelist/105/faqadmin/topics');
  const topic = (name: string) => faqOf(client.tenant).topics.find((one) => one.name === name);
  return { client, topic };
}

/**
 * The form counts as open while its name field is in the document.
 */
const isOpen = (client: TestClient) => client.element().querySelector('#topic-name') !== null;

// Without a tick the parent is 0. The ticked topic has the id 3, which the new one must get as its
// parent.
it.each([
  ['at the top', [], 0],
  ['below the ticked topic', ['Your account'], 3],
])('adds a topic %s, which learners then see', async (_, ticks, parent) => {
  const { client, topic } = await openTopics();
  for (const tick of ticks) await client.tick(tick);
  await client.click('New topic');
  await client.type('Name', 'Canteen');
  await client.click('Save');
  expect(client.text()).toContain('Topic Added Successfully.');
  expect(isOpen(client)).toBe(false);
  expect(topic('Canteen')?.parent).toBe(parent);

  // Asks as a learner in the same world, because the administrator's own list wouldn't prove that
  // learners get the topic.
  const { body } = signedCalls(client.world, 'b2b', 'learner')('GET', faq.getFaqWithTopic);
  expect(JSON.stringify(body)).toContain('Canteen');
});

// The tick moves to another topic while the form is open. The save must still go to topic 1, and
// topic 3 must keep its name.
it('saves a change to the topic that the form was opened with, and keeps its picture', async () => {
  const { client, topic } = await openTopics();
  await client.tick('Learning');
  await client.click('Change the topic');
  await client.tick('Your account');
  await client.type('Name', 'Courses');
  await client.click('Save');
  expect(topic('Courses')).toMatchObject({ id: 1, parent: 0, image: '/assets/demo/talk.svg' });
  expect(topic('Your account')?.id).toBe(3);
});

it('keeps what a colleague has changed while a picture was on its way', async () => {
  const { client, topic } = await openTopics();
  await client.tick('Learning');
  await client.click('Change the topic');
  await client.type('Name', 'Courses');
  await chooseFile(client, new File(['GIF89a'], 'plan.gif', { type: 'image/gif' }));
  // The status stays 200, so the upload is only slow. The delay leaves time to change the topic on
  // the server in between.
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 300 });
  // Not awaited yet: the colleague's change has to fall between the start of the upload and the
  // save.
  const saving = client.click('Save');
  await expect.poll(client.get(FileStore).uploads).toHaveLength(1);
  Object.assign(topic('Learning') ?? {}, { description: 'Theirs' });
  await saving;
  // Polls because the click may end before the upload does. Until the new name is stored, the
  // lookup gives undefined and the check is repeated.
  await expect.poll(() => topic('Courses')).toMatchObject({ description: 'Theirs' });
});

// The name differs from the stored "Learning" only in its capitals, so the comparison has to
// ignore case.
it('keeps the form when the name is taken', async () => {
  const { client } = await openTopics();
  await client.click('New topic');
  await client.type('Name', 'LEARNING');
  await client.click('Save');
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain('already exists');
  expect(isOpen(client)).toBe(true);
});

it('saves nothing when the server refuses the picture', async () => {
  const { client } = await openTopics();
  await client.click('New topic');
  await client.type('Name', 'Canteen');
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  // The name and the type are those of a picture and only the content is not, so the refusal comes
  // from the server.
  const file = new File(['no picture'], 'plan.png', { type: 'image/png' });
  // Browsers accept only a FileList for `files`, so the property is redefined, and the change
  // event has to be sent by hand.
  Object.defineProperty(field, 'files', { value: [file] });
  field.dispatchEvent(new Event('change'));
  await client.settle();
  await client.click('Save');
  expect(client.text()).toContain('Input file is not proper');
  // Loading and saving use the same address, so a save would show up as a second request.
  const saves = client.requests.filter(({ url }) => url.includes(FAQAdmin.admintopicdetail));
  expect(saves).toHaveLength(1); // the request for the list
});

// "Kitchen" is typed but not saved. If it is still there after the deactivation, the form was
// neither closed nor filled anew. Deleting the topic that the form belongs to must close it.
it('keeps an open form while other topics are activated, until its own is deleted', async () => {
  const { client } = await openTopics();
  await client.click('New topic');
  await client.type('Name', 'Canteen');
  await client.click('Save');
  await client.tick('Canteen');
  await client.click('Change the topic');
  await client.type('Name', 'Kitchen');
  await client.tick('Tick several');
  await client.click('Deactivate');
  const name = client.element().querySelector<HTMLInputElement>('#topic-name');
  expect(name?.value).toBe('Kitchen');
  await client.tick('Canteen');
  await client.click('Delete');
  // The deletion waits for the answer in the dialog. This click goes straight to the element, so
  // the test itself must wait for the page to settle.
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(isOpen(client)).toBe(false);
});

it('takes a reply without a word for a failure', async () => {
  const { client } = await openTopics();
  await client.click('New topic');
  await client.type('Name', 'Canteen');
  // Replaced only after the list has loaded, so that just the save gets the empty reply. Without a
  // `response` it counts as the empty word, which is an error and keeps the form.
  vi.spyOn(client.get(FaqAdminService), 'getTopicList').mockReturnValue(of([]));
  await client.click('Save');
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain('went wrong');
  expect(isOpen(client)).toBe(true);
});

it('deletes no topic that is in use', async () => {
  const { client, topic } = await openTopics();
  await client.tick('Your account');
  await client.click('Delete');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain('are linked with');
  expect(topic('Your account')).toBeDefined();
  // The last request was the deletion: the list isn't loaded again.
  expect(client.requests.at(-1)?.url).toContain(FAQAdmin.ManageTopic);
});
