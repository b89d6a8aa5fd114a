import { newWorld } from '#demo-server/new-world';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { groupFaq } from './faq-topics';

it.each([
  ['aboutus', 'moves goods between ship and rail'],
  ['disclaimer', 'Nothing has been written here yet'],
  ['faq', 'Moved from the old portal'],
  ['references', 'Speed limits on the quay'],
])('shows %s to learners: %s', async (page, text) => {
  const client = new TestClient({ user: 'learner' });
  await client.open(`/b2b/${page}`);
  expect(client.text()).toContain(text);
});

it.each([
  [{}, '+31 70 555 0142', '+31 70 555 0143'],
  [{ chkShowPhoneOrFax: ['Fax'] }, '+31 70 555 0143', '+31 70 555 0142'],
  [{ rbtShowPhoneAndFax: 'No' }, 'harbour.example', '+31 70'],
  [{ rbtShowPhoneAndFax: 'no', txtVisit: '' }, '+31 70 555 0142', 'Web site'],
])('with %j the contact page shows %s, not %s', async (settings, shown, hidden) => {
  const world = newWorld();
  Object.assign(tenantOf(world, 'b2b').settings, settings);
  await new TestClient({ user: 'learner', world }).open('/b2b/contact');
  const text = document.querySelector('app-index')?.textContent ?? '';
  expect(text).toContain(shown);
  expect(text).not.toContain(hidden);
});

it('leads to the web site of an address without a scheme', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/contact');
  expect(document.querySelector('a[href="https://harbour.example/"]')).not.toBeNull();
});

it('runs nothing that an answer or a reference brings', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/faq');
  expect(document.querySelector('app-faq-index [onerror]')).toBeNull();
  expect(document.querySelector('app-faq-index [style]')).not.toBeNull();
  await client.open('/b2b/references');
  expect(document.querySelectorAll('app-references-index .prose a')).toHaveLength(1);
});

it('shows each topic once, also those without a parent or in a circle', () => {
  const topic = (Topic_ID: number, ParentID: number) => ({ Topic_ID, ParentID, Topic_Name: '' });
  const groups = groupFaq({
    topicList: [topic(1, 0), topic(2, 1), topic(3, 9), topic(4, 5), topic(5, 4)],
  });
  const ids = (list: typeof groups): unknown[] =>
    list.map((group) => [group.topic.Topic_ID, ...ids([...group.ST])]);
  expect(ids(groups)).toEqual([[1, [2]], [3], [4, [5]]]);
});
