/*
 * Tests the page of library topics from the administrator's side, and for hidden topics from the
 * learner's side too. Faults pushed into the client's world delay or break single requests, which
 * makes it possible to act while something is running or after a lost reply. The requests the
 * client has recorded show what was really sent.
 */
import type { TopicAction } from '#protocol/course-admin/documents';
import { AdminLibrary } from '#protocol/course-admin/paths';
import { library, type LibraryList } from '#protocol/courses/library';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

it('hides a topic from learners, and keeps the tick on one that can’t be deleted', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('librarytopics');
  const sent = () =>
    client.requests
      .filter(({ url }) => url.endsWith(AdminLibrary.ManageTopic))
      .map(({ body }) => body as TopicAction);
  // Asks as a learner in the same world, so the effect is checked where it matters and not on the
  // admin page.
  const topics = () => {
    const { body } = signedCalls(client.world, 'b2b', 'learner')('GET', library.list);
    return (body as LibraryList).topicList?.map(({ Topic_Name }) => Topic_Name);
  };
  // Nothing is ticked yet, so there is a message and no request.
  await client.click('Deactivate');
  expect(client.text()).toContain('Please Select Topic');
  expect(sent()).toEqual([]);
  await client.tick('Minutes');
  await client.click('Delete');
  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('is linked with documents');
  await client.click('Deactivate');
  // Id 4 in the second request, without a new tick, shows that the refused deletion left Minutes
  // ticked.
  expect(sent()).toEqual([
    { domainID: 20184, action: 'DELETE', topicIDs: '4' },
    { domainID: 20184, action: 'DEACTIVE', topicIDs: '4' },
  ]);
  expect(topics()).not.toContain('Minutes');
  expect(topics()).toContain('Quay rules');
  // Slightly longer than the 2000 ms for which the message stays.
  await new Promise((resolve) => setTimeout(resolve, 2100));
  await client.settle();
  expect(client.text()).not.toContain('deactivated successfully');
});

it('keeps a tick set while an action runs, and lets nobody write into a form that it will close', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('librarytopics');
  const has = (selector: string) => client.element().querySelector(selector) !== null;
  const deactivate = async () => {
    await client.tick('Minutes');
    const path = AdminLibrary.ManageTopic;
    // The delay of 300 ms keeps the action running long enough to be caught in the middle.
    client.world.faults.push({ path, times: 1, status: 200, delay: 300 });
    await client.click('Deactivate');
  };
  // Not awaited on purpose, since the next tick has to fall into the running action.
  const first = deactivate();
  await expect.poll(() => has('.page-head button:disabled')).toBe(true);
  await client.tick('Quay rules');
  await first;
  // The first ticked box is now Quay rules, so the action cleared its own tick and spared the
  // later one.
  const ticked = client.element().querySelector('app-pick-tree :checked')?.closest('label');
  expect(ticked?.textContent).toContain('Quay rules');
  await client.click('New topic');
  const second = deactivate();
  // The form is inert during the action, because text typed now would be lost when it closes.
  await expect.poll(() => has('form[inert] #topic-name')).toBe(true);
  await second;
  expect(has('#topic-name')).toBe(false);
});

it('saves no topic without the picture that was refused, until somebody has seen why', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('librarytopics');
  const named = () =>
    client.requests.filter(({ body }) => (body as { name?: string } | null)?.name === 'Winches');
  await client.click('New topic');
  await client.type('Name', 'Winches');
  // A PDF isn't among the picture types, so it is refused.
  await chooseFile(client, new File(['%PDF-1'], 'winch.pdf', { type: 'application/pdf' }));
  await client.click('Save');
  expect(named()).toEqual([]);

  // Once the message is closed, the same button saves the topic, exactly once.
  await client.click('Close');
  await client.click('Save');
  expect(named()).toHaveLength(1);
});

it('asks before a topic is added twice, but not for another topic', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('librarytopics');
  await client.click('New topic');
  await client.type('Name', 'Winches');
  const path = AdminLibrary.topicListData;
  // The request fails with 504 although the server carries it out, so the page can't know whether
  // Winches exists.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('it may still have worked');
  await client.click('Save');
  expect(client.text()).toContain('Do it again?');
  client.element().querySelector<HTMLElement>('app-question [type=button]')?.click();
  await client.settle();
  await client.click('Cancel');
  await client.click('Leave');
  await client.click('New topic');
  await client.type('Name', 'Ropes');
  await client.click('Save');
  expect(client.text()).not.toContain('Do it again?');
  // The save is the last request but one, as another follows it.
  expect(client.requests.at(-2)?.body).toMatchObject({ name: 'Ropes' });
});
