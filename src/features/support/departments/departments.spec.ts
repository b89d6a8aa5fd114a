/*
 * Drives the departments page as an admin and checks both what it shows and what it posts. The
 * tests share one helper, which opens a client, picks the bodies of recorded requests by path and
 * ends the editing of a field. Bodies are read by their position, so a further save inside a test
 * shifts the indexes after it.
 */
import { LoggingService } from '#core/logging.service';
import { departmentsOf } from '#demo-server/subjects/support/departments';
import type { SupportDepartmentRequest } from '#protocol/support/departments';
import { supportModule as paths } from '#protocol/support/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

async function openDepartments(tenant: 'b2b' | 'external' = 'b2b') {
  const client = new TestClient({ user: 'admin', tenant });
  await client.openEntry('supportmanagement');
  // Matches the end of the address, and gives an empty list if nothing was sent there.
  const sent = (path: string) =>
    client.requests.flatMap(({ body, url }) => (url.endsWith(path) ? [body] : []));
  // Sends the blur event by hand, so that a test decides when the editing of a field ends. An
  // unknown id does nothing here and raises no error.
  const leave = async (id: string) => {
    client.element().querySelector(`#${id}`)?.dispatchEvent(new Event('blur'));
    await client.settle();
  };
  return { client, leave, sent };
}

it('keeps all addresses of a stored department, and marks those that are none', async () => {
  const { client, sent } = await openDepartments();
  await client.click('IT service desk');
  expect(client.element().querySelector('app-tag-field .late')?.textContent).toContain(
    'night shift@quay',
  );
  // The marked address doesn't hold up the save: it was stored before, and goes back unchanged.
  await client.click('Save');
  expect(client.text()).toContain('Department changed');
  expect(sent(paths.postSupportDepartment)[0]).toMatchObject({
    managerEmail: 'it@harbour.example,night shift@quay',
    Speakup: 'True',
  });
  await client.click('Training office');
  await client.click('Save');
  expect(sent(paths.postSupportDepartment)[1]).toMatchObject({
    managerEmail: 'training@harbour.example,ingrid@harbour.example',
  });
});

it('takes pasted addresses, and waits until a wrong one is mended', async () => {
  const { client, leave, sent } = await openDepartments();
  await client.click('New department');
  await client.type('To', 'a');
  expect(warnsOfLoss()).toBe(true); // the field still has the focus
  await client.type('Department', 'Training office');
  // A comma and a space both part addresses here, so this gives three entries, of which c@quay is
  // the wrong one.
  await client.type('To', 'a@quay.example, b@quay.example c@quay');
  await leave('recipient_email_TO');
  expect(client.text()).toContain('This isn’t an e-mail address.');
  await client.click('Save');
  expect(sent(paths.postSupportDepartment)).toEqual([]);

  // The two good addresses have stayed in the field, so typing the third is enough. The stored
  // text below has all three.
  await client.type('To', 'c@quay.example');
  await leave('recipient_email_TO');
  await client.click('Save');
  expect(client.text()).toContain('Department already exists');
  await client.type('Department', 'Night watch');
  await client.click('Save');
  expect(client.text()).toContain('Department added');
  expect(departmentsOf(client.tenant).at(-1)).toMatchObject({
    SManager_Name: 'Night watch',
    SManager_Email: 'a@quay.example,b@quay.example,c@quay.example',
  });

  // This department gets no address, and is posted all the same.
  await client.click('New department');
  await client.type('Department', 'Day watch');
  await client.click('Save');
  const flags = sent(paths.postSupportDepartment).map(
    (body) => (body as SupportDepartmentRequest).Speakup,
  );
  // The posts are Training office, which was refused, then Night watch and Day watch. The refused
  // one already turns the value from undefined to null.
  expect(flags).toEqual([undefined, null, null]);
});

it('deletes one department, and none without a tick', async () => {
  const { client, sent } = await openDepartments();
  await client.click('Delete');
  expect(client.text()).toContain('Tick one department.');
  // The spy starts after the page has opened, so the entry written on opening can't satisfy the
  // check below.
  const log = vi.spyOn(client.get(LoggingService), 'setEventlog');
  await client.tick('Human resources');
  await client.click('Delete');
  expect(client.text()).toContain('Delete “Human resources”?');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(log.mock.calls.map((entry) => entry[3])).toContain('Create Admin View Clicked');
  expect(client.text()).toContain('Department deleted');
  expect(client.text()).not.toContain('Human resources');
  // The list must have exactly one body, which also proves that the first click, without a tick,
  // sent nothing.
  expect(sent(paths.supportManagerDelete)).toMatchObject([{ Flag: 'DELETE' }]);
});

it('says why nothing can be saved in another mode', async () => {
  const { client } = await openDepartments('external');
  await client.click('New department');
  expect(client.text()).toContain('only while the tenant’s support works in its normal mode');
  const save = [...client.element().querySelectorAll('button')].find(({ textContent }) =>
    textContent.includes('Save'),
  );
  // If no button were found, save would be undefined and the check would fail.
  expect(save?.disabled).toBe(true);
});
