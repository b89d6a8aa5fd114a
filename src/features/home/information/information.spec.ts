/*
 * Opens the information pages of the demo tenants through a test client and checks the text, links
 * and buttons that end up in the document. Most tests render a whole page as learner or visitor,
 * some after changing the tenant's settings in a new world first. Addresses that would leave the
 * app are caught in an `opened` array, so a test can compare them. The last test renders nothing
 * and calls groupFaq directly.
 */
import { TestBed } from '@angular/core/testing';
import { newWorld } from '#demo-server/new-world';
import { tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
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

const registration = 'Back to registration';
const home = 'Back to the home page';

it.each([
  ['b2caboutus', 'moves goods between ship and rail', registration, undefined],
  ['b2canticorruptionpolicy', 'What do we say to bribes?', registration, home],
  ['b2cdisclaimer/lg', 'Courses explain; they give no advice.', registration, home],
  ['b2chelp', 'No code has arrived. What can I do?', registration, home],
  ['b2csecurityandprivacy', 'What you learn stays between', registration, home],
  ['b2ctermsandcondition/lg', 'Learn in working hours', undefined, home],
])('shows /%s to customers, signed in or not', async (page, text, forVisitor, forCustomer) => {
  // Two rounds for one page: a visitor, then a signed-in customer. An undefined way means that
  // this user gets neither link back.
  for (const [user, way] of [
    [undefined, forVisitor],
    ['learner', forCustomer],
  ] as const) {
    const client = new TestClient({ tenant: 'b2c', user });
    await client.open(`/${page}`);
    expect(client.text()).toContain(text);
    // Looks for both links, so a wrong or additional one fails the test as well as a missing one.
    const ways = [registration, home].filter((one) => client.text().includes(one));
    expect(ways).toEqual(way ? [way] : []);
    // TenantTextComponent adds its breadcrumb for signed-in users alone.
    expect(document.querySelector('.breadcrumb1') !== null).toBe(user !== undefined);
    expect(
      document.querySelector('main :is(script, [onmouseover], [href^="javascript"])'),
    ).toBeNull();
    // Both rounds belong to one test, so Angular's own reset between tests comes too late for the
    // second client.
    TestBed.resetTestingModule();
  }
});

it('opens other sites that a text names outside the app', async () => {
  const device = new TestPhone();
  const opened: string[] = [];
  // Records the address instead of leaving the app; `void` drops the new length that push returns.
  device.openOutside = (address) => Promise.resolve(void opened.push(address));
  const client = new TestClient({ tenant: 'b2c', device });
  await client.open('/b2chome'); // the app's first page
  await client.click('Disclaimer');
  await client.click('those who do');
  expect(opened).toEqual(['https://advice.example/']);
});

// The last column holds the calls that a click must lead to: one on Android, none on an iPhone or
// in a browser.
it.each([
  ['an Android phone', 'learner', new TestPhone('android'), ['tel:+31 70 555 0142']],
  ['an iPhone', 'learner', new TestPhone('ios'), []],
  ['a visitor’s browser', undefined, new TestPhone('android'), []],
] as const)('lets %s call the portal’s tenant', async (name, user, phone, called) => {
  const opened: string[] = [];
  // The address arrives encoded. Decoding turns %20 back into spaces, so that it can be compared
  // with the readable number.
  phone.openOutside = (address) => Promise.resolve(void opened.push(decodeURI(address)));
  // The browser row leaves the device out of the client's options; its phone then merely holds the
  // recorder, which must stay empty.
  const device = name.includes('browser') ? undefined : phone;
  const client = new TestClient({ tenant: 'b2c', user, ...(device && { device }) });
  await client.open('/b2c/contact');
  expect(client.text()).toContain('+31 70 555 0142');
  expect(document.querySelector('[href^="tel:"]')).toBeNull();
  // Where the page has no such button, nothing is clicked and `opened` stays empty, as the iPhone
  // and browser rows expect.
  document.querySelector<HTMLElement>('app-contact-facts button')?.click();
  expect(opened).toEqual(called);
});

// Without changes the first number shows and the second does not; 'Fax' turns that round. 'No'
// hides both, checked by their common beginning '+31 70', while a lower-case 'no' leaves the phone
// number in place. An empty txtVisit takes the website's label away.
it.each([
  [{}, '+31 70 555 0142', '+31 70 555 0143'],
  [{ chkShowPhoneOrFax: ['Fax'] }, '+31 70 555 0143', '+31 70 555 0142'],
  [{ rbtShowPhoneAndFax: 'No' }, 'harbour.example', '+31 70'],
  [{ rbtShowPhoneAndFax: 'no', txtVisit: '' }, '+31 70 555 0142', 'Website'],
])('with %j the contact page shows %s, not %s', async (settings, shown, hidden) => {
  const world = newWorld();
  // Overwrites just the settings named in the row; the others keep the demo tenant's values.
  Object.assign(tenantOf(world, 'b2b').settings, settings);
  await new TestClient({ user: 'learner', world }).open('/b2b/contact');
  // Reads the page's own element, so a number elsewhere in the layout cannot decide the result. If
  // the element is missing, the empty text fails the next check.
  const text = document.querySelector('app-index')?.textContent ?? '';
  expect(text).toContain(shown);
  expect(text).not.toContain(hidden);
});

it.each(['Yes', 'No'])(
  'leads from the portal’s sign-in to help, advanced footer: %s',
  async (has) => {
    const world = newWorld();
    tenantOf(world, 'b2c').settings['rbtIsAdvancedFooter'] = has;
    const client = new TestClient({ tenant: 'b2c', world });
    await client.open('/b2chome');
    await client.click('Help');
    expect(client.text()).toContain('I have forgotten my MPIN');
    await client.click('Contact');
    expect(client.text()).toContain('2511 The Hague');
  },
);

it('leads to the web site of an address without a scheme', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/contact');
  expect(document.querySelector('a[href="https://harbour.example/"]')).not.toBeNull();
});

it('runs nothing that an answer or a reference brings', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/faq');
  expect(document.querySelector('app-faq-index [onerror]')).toBeNull();
  // Cleaning an answer must not cost it its styling: the handler goes, the style attribute stays.
  expect(document.querySelector('app-faq-index [style]')).not.toBeNull();
  await client.open('/b2b/references');
  expect(document.querySelectorAll('app-references-index .prose a')).toHaveLength(1);
});

it('shows each topic once, also those without a parent or in a circle', () => {
  const topic = (Topic_ID: number, ParentID: number) => ({ Topic_ID, ParentID, Topic_Name: '' });
  // Topic 2 belongs under 1. Topic 3 names a parent that is not in the list, and 4 and 5 name each
  // other.
  const groups = groupFaq({
    topicList: [topic(1, 0), topic(2, 1), topic(3, 9), topic(4, 5), topic(5, 4)],
  });
  // Writes a group as its ID followed by an array for each subtopic, so topic 1 with 2 below it
  // becomes [1, [2]].
  const ids = (list: typeof groups): unknown[] =>
    list.map((group) => [group.topic.Topic_ID, ...ids([...group.ST])]);
  // Topic 3 moves to the top level. The circle is cut at 4, the first of the two in the list, with
  // 5 below it and not repeated.
  expect(ids(groups)).toEqual([[1, [2]], [3], [4, [5]]]);
});
