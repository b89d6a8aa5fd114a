/*
 * Drives the fittings pages through a TestClient against the demo server's data: home page,
 * calculator, wish list, cart, enquiry and mail. The tests read the page's text and elements, the
 * requests recorded by the client, and the demo state in client.world and fittingsOf. Failures are
 * staged by pushing entries to client.world.faults before the click that sends the request. Each
 * test opens its own client, and most calculator tests share the answers given in calculate.
 */
import { fittingsOf } from '#demo-server/subjects/fittings/store';
import { BOM } from '#protocol/fittings/paths';
import type { WishListAddRecord } from '#protocol/fittings/records';
import { TestClient } from '#testing/test-client';

HTMLElement.prototype.scrollIntoView = () => undefined; // missing in the test environment

const open = (user = 'dealer') => new TestClient({ user, tenant: 'calculator' });
/**
 * Matches any part of the URL, so the query string doesn't matter, and keeps the order in which
 * the requests were made.
 */
const asked = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path));
/**
 * Without a request, the placeholder URL gives an empty object. The expectation then fails on the
 * missing keys instead of the URL constructor throwing.
 */
const queryOf = (request: { readonly url: string } | undefined) =>
  Object.fromEntries(new URL(request?.url ?? 'http://none').searchParams);

/** Answers all questions about a drawer. The result is a pair of runners and the sides. */
async function calculate(client: TestClient): Promise<void> {
  await client.open('/b2b/kitchenfittings/12');
  // The order is that of the questions, as each answer limits the choices in the next. Height D of
  // an outer drawer excludes design elements, so that question is passed over and six answers are
  // enough.
  const answers = ['Functionality=Push to open', 'DrawerType=Outer', 'Height=D', 'Weight=30 KG'];
  for (const answer of [...answers, 'Finish=White', 'NominalLength=450']) {
    const [id = '', option = ''] = answer.split('=');
    await client.choose(id, option);
  }
}

it('leads from the home to a calculator, and keeps its articles on the wish list', async () => {
  const client = open();
  await client.open('/b2b/bomcalhome');
  await client.click('Kitchen fittings');
  await client.click('Drawer systems');
  // The use of a list isn't counted, only that of a calculator.
  expect(asked(client, BOM.CalculatorUsageByUser)).toEqual([]);
  await calculate(client);
  const marked = client.element().querySelector('#divMenuList .active');
  expect(marked?.textContent).toContain('Fittings calculator');
  // For arrays, toMatchObject also compares the length, so a second count of the same use would
  // fail here.
  expect(asked(client, BOM.CalculatorUsageByUser).map(queryOf)).toMatchObject([
    { calCode: 'DASQUE', Platform: 'Web Browser' },
  ]);
  expect(client.text()).toContain('Articles: 2');
  await client.click('Add to wish list');
  expect(client.text()).toContain('The articles are on your wish list.');
  const [sent] = asked(client, BOM.AddWishList);
  const { ChildDescriptionData, QuantityData, CalculatorName } = sent?.body as WishListAddRecord;
  // The articles are joined by "#", and the quantities below have the same order: two runners and
  // one set of sides for "2#1".
  expect(ChildDescriptionData).toBe('Runner 450 mm#Side  2, left & right 450 mm');
  expect([QuantityData, CalculatorName]).toEqual([
    '2#1',
    'Kitchen fittings > Drawer systems > DASQUE',
  ]);
  expect(client.element().querySelector('#BomwishListCount')?.textContent).toBe('302');
});

it('takes back what follows a changed answer', async () => {
  const client = open();
  await calculate(client);
  await client.choose('DrawerType', 'Inner');
  const answers = [...client.element().querySelectorAll('select')].map(({ value }) => value);
  // There are seven selects now, not six: with the height open again, nothing excludes the
  // question for design elements. Only the answers up to the changed one stay.
  expect(answers).toEqual(['Push to open', 'Inner', '', '', '', '', '']);
  expect(client.text()).not.toContain('Articles:');
});

it('orders in the shop, names what that doesn’t have, and reports it', async () => {
  const client = open();
  await client.open('/b2b/bomcalwishlist');
  const box = (text: string) =>
    [...client.element().querySelectorAll('label')].find((one) => one.textContent.includes(text));
  for (const article of ['100.00001', '104.00005']) {
    box(article)?.click();
    // The click goes straight to the element, so the page has to settle before the next box is
    // looked up.
    await client.settle();
  }
  await client.click('Add to cart');
  expect(client.text()).toContain('In your cart: 100.00001 Not available in the shop: 104.00005');
  // The report names both articles, not only the missing one. ArticlesDes goes with ArticlesNo by
  // position: 1 for the article that reached the cart, 0 for the one the shop doesn't have.
  expect(queryOf(asked(client, BOM.ArticlesNotAvailableInPS)[0])).toMatchObject({
    ArticlesNo: '100.00001,104.00005',
    ArticlesDes: '1,0',
    CalName: ' DASQUE, VW Wood',
  });
});

it('calls an answer that can’t be read no success', async () => {
  const client = open();
  await calculate(client);
  // Pushed only after the calculation, and for the path of the cart alone, so that the questions
  // and articles load as usual.
  client.world.faults.push({ path: BOM.AddCart, times: 1, status: 500, delay: 0 });
  await client.click('Add to cart');
  expect(client.text()).toContain('The shop gave no answer.');
  expect(client.text()).not.toContain('In your cart');
});

it('asks again for design centres that didn’t come', async () => {
  const client = open();
  await calculate(client);
  client.world.faults.push({ path: BOM.GetDesignCenterList, times: 1, status: 500, delay: 0 });
  await client.click('Send an enquiry');
  // The field is missing while its list has failed to load; after the retry it can be answered.
  expect(client.element().querySelector('#design-center')).toBeNull();
  await client.click('Try again');
  await client.choose('design-center', 'Lyon');
  client.element().querySelector<HTMLElement>('dialog .ant-btn-primary')?.click();
  await client.settle();
  expect(client.world.outbox.at(-1)?.subject).toContain('DASQUE');
});

it('lets guests calculate, but not order', async () => {
  const client = open('guest');
  await calculate(client);
  expect(client.text()).toContain('Add to wish list');
  expect(client.text()).not.toContain('Add to cart');
});

it('says that a topic isn’t there, and leads home', async () => {
  const client = open();
  await client.open('/b2b/kitchenfittings/999');
  expect(client.text()).toContain('There is no such calculator');
  await client.click('All calculators');
  expect(location.pathname).toBe('/b2b/bomcalhome');
});

it('deletes what is selected in one group, and keeps the rest', async () => {
  const client = open();
  await client.open('/b2b/bomcalwishlist');
  // Direct children of a section are the boxes for whole groups, not those of single articles. The
  // two clicks together select 50.
  const boxes = client.element().querySelectorAll<HTMLInputElement>('section > input');
  boxes[0]?.click();
  boxes[1]?.click();
  await client.settle();
  expect(client.text()).toContain('50 selected');
  await client.click('Delete selected');
  await client.click('Yes');
  expect(client.text()).toContain('The selected Article/s have been deleted successfully');
  // Joins the lists of all owners, so the number would also reveal articles lost from somebody
  // else's list.
  const left = [...fittingsOf(client.tenant).wishLists.values()].flat();
  expect(left).toHaveLength(275);
  expect(left.some(({ CalculatorName }) => CalculatorName?.endsWith('DASQUE'))).toBe(false);
});

// The text completes the test's title. The status chooses how the deletion is disturbed; the page
// has to report success both times.
it.each([
  ['that another tab has deleted already', 200],
  ['whose deletion got no answer', 504],
])('takes articles for deleted %s', async (_, status) => {
  const client = open();
  await client.open('/b2b/bomcalwishlist');
  client.element().querySelector<HTMLInputElement>('section > input')?.click();
  await client.settle();
  const { wishLists } = fittingsOf(client.tenant);
  // Empties the lists after the page has loaded and selected its articles, so the page still shows
  // what the server no longer has. Setting a key that exists adds no entry to the map, so the loop
  // over its keys ends.
  if (status === 200) for (const owner of wishLists.keys()) wishLists.set(owner, []);
  else
    client.world.faults.push({ path: BOM.DeleteWishList, times: 1, status, acts: true, delay: 0 });
  await client.click('Delete selected');
  await client.click('Yes');
  expect(client.text()).toContain('The selected Article/s have been deleted successfully');
});

it('mails a selection, and says so when that fails', async () => {
  const client = open();
  await client.open('/b2b/bomcalwishlist');
  client.element().querySelector<HTMLInputElement>('section > input')?.click();
  await client.settle();
  await client.click('E-mail');
  const fault = { path: BOM.SendWishListMailToSupport, times: 1, delay: 0 };
  // Both faults have the same path and are used up in this order: the first "Yes" gets 500 and the
  // general message, the second gets 504 and "No answer came".
  client.world.faults.push({ ...fault, status: 500 }, { ...fault, status: 504 });
  await client.click('Yes');
  expect(client.text()).toContain('Something went wrong');
  // The question must still be there after a failure, because the next "Yes" is clicked in it.
  expect(client.text()).toContain('Do you want to send the selected article/s');
  await client.click('Yes');
  expect(client.text()).toContain('No answer came');
  await client.click('Yes');
  document.querySelector<HTMLElement>('[role=alertdialog] [type=button]')?.click();
  await client.settle();
  expect(client.text()).not.toContain('Something went wrong');
  await client.click('Yes');
  await client.click('Try again');
  expect(client.text()).toContain('An Excel has been sent successfully');
  // The box of one group was ticked, which stands for 25 articles.
  expect(client.world.outbox.at(-1)?.body).toContain('25 articles');
});
