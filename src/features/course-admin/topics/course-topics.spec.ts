/*
 * Drives the page of course topics through a test client and checks both what it shows and what it
 * posts. `openTopics` prepares the data and opens the page. The tests then play a colleague by
 * replacing `published.topics` directly, which the page can't notice until it asks again. In this
 * data Terminal safety has the id 1 and Office the id 2.
 */
import { publishedOf } from '#demo-server/subjects/courses/published';
import type { TopicRequest } from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { TestClient } from '#testing/test-client';

async function openTopics() {
  const client = new TestClient({ user: 'admin' });
  const published = publishedOf(client.tenant);
  published.courses.delete(901); // the only course of its topic
  // Office gets a picture, so that a save which loses it can be noticed.
  published.topics = published.topics.map((one) =>
    one.name === 'Office' ? { ...one, image: 'Download/office.png' } : one,
  );
  await client.open('/admin/subpagelist/1/coursetopics');
  // Listing and saving share one address, but a request for the list has no name. The last body
  // with a name is therefore the last save, and undefined means that nothing was saved.
  const lastSaved = () =>
    client.requests
      .filter(({ url }) => url.includes(AdminCourse.topicListDetails))
      .map(({ body }) => body as TopicRequest)
      .findLast(({ name }) => name);
  return { client, lastSaved };
}

it('keeps the picture and the place of a changed topic', async () => {
  const { client, lastSaved } = await openTopics();
  await client.tick('Office');
  await client.click('Change the topic');
  await client.type('Name', 'Offices');
  await client.click('Save');
  // The exact comparison also proves that no parent is sent: `topicRequest` leaves parentID out
  // when a changed topic stays where it is.
  expect(lastSaved()).toEqual({
    topicID: 2,
    domainID: 20184,
    name: 'Offices',
    image: 'Download/office.png',
    description: 'Mails, passwords and papers.',
    response: '',
  });
});

it('begins with what a colleague has changed meanwhile, and keeps the tree when that can’t be asked', async () => {
  const { client } = await openTopics();
  const published = publishedOf(client.tenant);
  const rename = (name: string) => {
    published.topics = published.topics.map((one) => (one.id === 2 ? { ...one, name } : one));
  };
  rename('Desks');
  await client.comeBack();
  await client.tick('Desks');
  rename('Rooms');
  // The single fault hits the reload on coming back, so the page still shows Desks. The next
  // request works again and brings Rooms.
  client.world.faults.push({ path: AdminCourse.topicListDetails, times: 1, status: 500, delay: 0 });
  await client.comeBack();
  expect(client.text()).toContain('Desks');
  await client.click('Try again');
  await client.click('Change the topic');
  expect(client.element().querySelector<HTMLInputElement>('#topic-name')?.value).toBe('Rooms');
});

it('keeps what a colleague has changed while the form was open, and says if he has deleted it', async () => {
  const { client, lastSaved } = await openTopics();
  const published = publishedOf(client.tenant);
  await client.tick('Office');
  await client.click('Change the topic');
  const theirs = { description: 'Desks and screens.', image: 'Download/desk.png' };
  published.topics = published.topics.map((one) => (one.id === 2 ? { ...one, ...theirs } : one));
  await client.type('Name', 'Offices');
  await client.click('Save');
  // Only the name was typed, so description and picture have to be the colleague's.
  expect(lastSaved()).toMatchObject({ topicID: 2, name: 'Offices', ...theirs });

  await client.tick('Offices');
  await client.click('Change the topic');
  published.topics = published.topics.filter(({ id }) => id !== 2);
  await client.type('Name', 'Desks');
  await client.click('Save');
  expect(client.text()).toContain('This entry is no longer in the list.');
  // The last save is still the earlier one, so the attempt with Desks posted nothing.
  expect(lastSaved()?.name).toBe('Offices');
});

it('adds no topic below one that a colleague has deleted, where nobody would see it', async () => {
  const { client, lastSaved } = await openTopics();
  const published = publishedOf(client.tenant);
  await client.tick('Terminal safety');
  await client.click('New topic');
  published.topics = published.topics.filter(({ name }) => name !== 'Terminal safety');
  await client.type('Name', 'Ropes');
  await client.click('Save');
  expect(client.text()).toContain('Not saved: what it belongs to has since been deleted');
  // The first attempt is stopped before anything is posted, and the form stays open with its text.
  // Saving once more, after the warning, goes through.
  expect(lastSaved()).toBeUndefined();
  await client.click('Save');
  expect(lastSaved()).toMatchObject({ name: 'Ropes' });
});

it('closes the form of a topic that is no longer ticked, but not that of a new one', async () => {
  const { client } = await openTopics();
  const isOpen = () => client.element().querySelector('#topic-name') !== null;
  await client.tick('Office');
  await client.click('Change the topic');
  // A second tick on the same box removes the first. The change form has lost its topic then,
  // whereas a new topic can do without a ticked one.
  await client.tick('Office');
  expect(isOpen()).toBe(false);
  await client.tick('Office');
  await client.click('New topic');
  await client.tick('Office');
  expect(isOpen()).toBe(true);
});

it('asks before the form of a topic closes over what was typed', async () => {
  const { client } = await openTopics();
  const name = () => client.element().querySelector<HTMLInputElement>('#topic-name')?.value;
  const isTicked = () => client.element().querySelector('app-pick-tree :checked') !== null;
  const answer = async (isLeaving: boolean) => {
    // If no question is open, nothing is answered here, and the expectations after it have to
    // reveal that.
    client.get(ConfirmDialogService).questions()[0]?.answer(isLeaving);
    await client.settle();
  };
  await client.tick('Office');
  await client.click('Change the topic');
  await client.type('Name', 'Offices');
  // Either box would close the form, one by unticking the topic and the other by switching the
  // mode. Staying must keep both the typed name and the tick.
  for (const box of ['Office', 'Tick several']) {
    await client.tick(box);
    await answer(false);
    expect([name(), isTicked()]).toEqual(['Offices', true]);
  }
  // Agreeing to leave drops the form and lets the untick happen.
  await client.tick('Office');
  await answer(true);
  expect([name(), isTicked()]).toEqual([undefined, false]);
});

// The first row is refused by the server and must leave the form open for another try; the second
// succeeds and closes it.
it.each([
  ['Office', 'Parent Topic Has Courses', true],
  ['Terminal safety', 'Topic Name added successfully', false],
])('adds a topic below "%s": %s', async (parent, message, isOpen) => {
  const { client, lastSaved } = await openTopics();
  await client.tick(parent);
  await client.click('New topic');
  await client.type('Name', 'Spills');
  await client.click('Save');
  expect(client.text()).toContain(message);
  expect(client.element().querySelector('#topic-name') !== null).toBe(isOpen);
  // The request goes out in both cases, with the ticked topic as parent: 2 for Office, 1 for
  // Terminal safety.
  expect(lastSaved()).toMatchObject({ parentID: parent === 'Office' ? 2 : 1, image: '' });
});

it('offers to delete no topic that a colleague has deleted', async () => {
  const { client } = await openTopics();
  await client.tick('Office');
  const published = publishedOf(client.tenant);
  published.topics = published.topics.filter(({ id }) => id !== 2);
  // Coming back loads the list without Office, so its tick no longer counts and there is nothing
  // to ask about.
  await client.comeBack();
  await client.click('Delete');
  expect(client.get(ConfirmDialogService).questions()).toEqual([]);
});

it('drops all ticks when only one is allowed again', async () => {
  const { client } = await openTopics();
  await client.tick('Tick several');
  await client.tick('Office');
  await client.tick('Radio and signals');
  // Two topics are ticked by now. Going back to single choice clears both, as neither has a better
  // claim to stay.
  await client.tick('Tick several');
  expect(client.element().querySelectorAll('[aria-checked=true], input:checked')).toHaveLength(0);
});
