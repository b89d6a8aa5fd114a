/*
 * Drives the list page with a test client and the demo server's data. The tests judge it by the
 * query strings it sends, by where the focus goes and by what the data holds afterwards.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { faqOf } from '#demo-server/subjects/content/faq-topics';
import { FAQAdmin } from '#protocol/content/paths';
import { TestClient } from '#testing/test-client';

const list = '/admin/subpagelist/105/faqadmin/faqlist';
/**
 * The query strings of the list requests, in the order they were recorded; other requests give an
 * empty array, which flatMap drops.
 */
const searches = ({ requests }: TestClient) =>
  requests.flatMap(({ url }) => (url.includes(FAQAdmin.faqList) ? new URL(url).search : []));

it.each([
  ['true', ['?TopicIDs=&SearchKeyword=&Active_Flag=&DomainID=20184']],
  ['false', []],
])('with the status "%s" in its address searches %j', async (status, sent) => {
  const client = new TestClient({ user: 'admin' });
  // The client's own storage encrypts the word, so that the page can decrypt it.
  const word = encodeURIComponent(client.get(EncryptedStorage).encrypt(status));
  await client.open(`${list}/${word}`);
  expect(searches(client)).toEqual(sent);
});

it('shows its questions to whoever comes back from a new one', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(list);
  await client.click('New question');
  // No search was made before, so the rows can only come from the one that the returning address
  // starts.
  await client.click('Cancel');
  expect(client.element().querySelector('tbody tr')).not.toBeNull();
});

it('leads to its results, also to a question that is only a picture', async () => {
  const client = new TestClient({ user: 'admin' });
  const [first] = faqOf(client.tenant).questions;
  if (first) first.question = '<p><img src="/assets/demo/talk.svg"></p>';
  await client.open(list);
  await client.click('Search');
  expect(document.activeElement?.textContent).toContain('A picture');
  await client.click('A picture');
  expect(client.element().querySelector('#question')).not.toBeNull();
});

it('finds by topics and keywords, and deactivates what is ticked', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open(list);
  await client.tick('Your account');
  await client.tick('Passwords');
  await client.type('Keywords', 'photo ');
  // The blank after photo and the comma after locked each end a keyword. The %2C in the query is
  // the comma from joining a set.
  await client.type('Keywords', 'locked,');
  await client.click('Search');
  expect(searches(client)).toEqual([
    '?TopicIDs=3%2C7&SearchKeyword=photo%2Clocked&Active_Flag=&DomainID=20184',
  ]);
  await client.tick('Is my account locked?');
  await client.click('Deactivate');
  expect(client.text()).toContain('FAQ Deactivated Successfully.');
  const active = faqOf(client.tenant).questions.filter(({ isActive }) => !isActive);
  expect(active.map(({ question }) => question)).toEqual(['Is my account locked?']);
  // One search came from the button, the other followed the deactivation.
  expect(searches(client)).toHaveLength(2);
});
