/*
 * Plays through the calculators as a dealer would, from the address to the wish list. Each test
 * opens a client of its own, fills in fields by their names or labels, and then checks the text on
 * the page, the state of elements or the requests sent. The order of the steps matters, as a
 * choice can unlock, fill or clear the fields after it.
 */
import { WishListCount } from '#data/fittings/wish-list-count';
import { BOM } from '#protocol/fittings/paths';
import type { WishListAddRecord } from '#protocol/fittings/records';
import { TestClient } from '#testing/test-client';

async function open(address: string): Promise<TestClient> {
  const client = new TestClient({ user: 'dealer', tenant: 'calculator' });
  await client.open(address);
  return client;
}
/**
 * Finds the requests whose address contains the path, so a query after it doesn't matter. They
 * keep the order of `client.requests`.
 */
const asked = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path));
/**
 * The labels of all toggle buttons that are on, in the order of the page.
 */
const pressed = (client: TestClient) =>
  [...client.element().querySelectorAll('[aria-pressed=true]')].map((one) =>
    one.textContent.trim(),
  );

it('picks the only product of a tall unit and its only basket, and takes them back', async () => {
  const client = await open('/b2b/kitchenfittings/40');
  await client.choose('CabinetHeight', '2000');
  await client.choose('CabinetWidth', '300');
  await client.choose('CabinetDepth', '500');
  // Nobody has clicked these two: the third size leaves one product with one basket, and both are
  // picked.
  expect(pressed(client)).toEqual(['Bottle pull-out', 'Wire basket']);
  await client.click('Add to wish list');
  const { ArticleData, ChildArticleData, ChildDescriptionData, QuantityData } = asked(
    client,
    BOM.AddWishList,
  )[0]?.body as WishListAddRecord;
  // The lists run in parallel, split by "#": the first article has the quantity 1, the second 5,
  // and both bear the product's name.
  expect(ArticleData.split('#')).toHaveLength(2);
  expect([ChildArticleData, ChildDescriptionData, QuantityData]).toEqual([
    '',
    'Bottle pull-out#Bottle pull-out',
    '1#5',
  ]);
  await client.click('Close');
  await client.click('Bottle pull-out');
  // Taking back the product must take its basket along, both the choice and the offer.
  expect(pressed(client)).toEqual([]);
  expect(client.text()).not.toContain('Wire basket');
  await client.choose('CabinetWidth', '450');
  expect(client.text()).not.toContain('Bottle pull-out');
});

it('asks before articles whose answer got lost go to the wish list again', async () => {
  const client = await open('/b2b/kitchenfittings/40');
  for (const [field, size] of Object.entries({ Height: 2000, Width: 300, Depth: 500 })) {
    await client.choose(`Cabinet${field}`, String(size));
  }
  // The first request gets a 502 although it takes effect; `times: 1` lets the later ones through.
  const fault = { path: BOM.AddWishList, times: 1, status: 502, delay: 0, acts: true };
  client.world.faults.push(fault);
  const added = () => asked(client, BOM.AddWishList).length;
  await client.click('Add to wish list');
  expect(client.text()).toContain('it may still have worked');
  // The count is loaded after a failure too, so it already includes the articles whose answer got
  // lost.
  expect(client.get(WishListCount).count()).toBe(302);
  await client.click('Close');

  // The same articles again bring up the question. Cancel must send nothing, so one request
  // remains, and it must close the dialog.
  await client.click('Add to wish list');
  await client.click('Cancel');
  expect(added()).toBe(1);
  expect(client.element().querySelector('app-displaymessage')).toBeNull();
  await client.click('Add to wish list');
  await client.click('Try again');
  expect(added()).toBe(2);
  await client.click('Close');
  // The second request was answered, so the third goes out without a question.
  await client.click('Add to wish list');
  expect(added()).toBe(3);
});

it('weighs the door for a lift-up fitting, at the height of its cabinet', async () => {
  const client = await open('/b2b/kitchenfittings/24');
  // Looks the field up at each call, so the test doesn't hold on to an element that has been
  // replaced.
  const height = () => client.element().querySelector<HTMLInputElement>('#cabinet-height');
  await client.choose('Application', 'Wood');
  await client.choose('Type', 'Soft close');
  // The height stays locked until the finish is chosen as well.
  expect(height()?.disabled).toBe(true);
  await client.choose('Finish', 'White');
  await client.type('Cabinet height', '420');
  await client.click('Calculate weight');
  await client.type('Width', '1000');
  await client.type('Thickness', '16');
  await client.type('Handle weight', '0.4');
  await client.click('Use this weight');
  const weight = client.element().querySelector<HTMLInputElement>('#shutter-weight');
  // The height of 420 comes from the cabinet. 1 m × 0.42 m × 0.016 m of wood at 700 kg/m³ is 4.704
  // kg; the handle makes it 5.104, shown as 5.10.
  expect(weight?.value).toBe('5.10');
  expect(client.text()).toContain('Lift mechanism 2');
  await client.type('Door weight', '19');
  weight?.dispatchEvent(new Event('blur'));
  await client.settle();
  expect(client.text()).toContain('Enter a value from 2 to 18.');
  expect(client.text()).not.toContain('Lift mechanism');
  await client.choose('Type', 'Push to open');
  // Another type clears the height and locks it again.
  expect([height()?.value, height()?.disabled]).toEqual(['', true]);
});

it('warns of a pivot off centre once the measure is finished', async () => {
  const client = await open('/b2b/velmora/50');
  await client.type('A: pivot', '500');
  // Just over the limit, as 70% of 500 is 350.
  await client.type('B: pivot', '351');
  await client.type('D: door', '30');
  expect(client.text()).toContain('Floor plate');
  expect(client.text()).not.toContain('70 %');
  // Stands for leaving the field, which finishes the measure.
  client
    .element()
    .querySelector('#input-b')
    ?.dispatchEvent(new Event('change', { bubbles: true }));
  await client.settle();
  expect(document.body.textContent).toContain('B is more than 70% of A');
});

it('goes by the last weight in systems that look at it only when it changes', async () => {
  const client = await open('/b2b/kitchenfittings/27');
  await client.choose('Application', 'Wood');
  await client.choose('Type', 'Soft close');
  await client.type('Cabinet height', '350');
  // "15." is what the field holds halfway through a decimal. Neither text may bring up articles by
  // itself.
  for (const weight of ['15', '15.']) {
    await client.type('Door weight', weight);
    expect(client.text()).not.toContain('Articles:');
  }
  // The new height triggers the search, which then uses the weight typed before.
  await client.type('Cabinet height', '300');
  expect(client.text()).toContain('Lift mechanism 2');
  client.element().querySelector('#shutter-weight')?.dispatchEvent(new Event('blur'));
  await client.settle();
  expect(client.text()).not.toContain('Enter a value');
});

it('offers no glass where the doors have none', async () => {
  const client = await open('/b2b/velmora/50');
  await client.click('Calculate weight');
  expect(client.text()).toContain('Aluminium');
  expect(client.text()).not.toContain('Glass');
  // A reset must not bring the glass back.
  await client.click('Reset');
  expect(client.text()).not.toContain('Glass');
});

it('has the door weight as a page of its own, and forgets a type of wood with its material', async () => {
  const client = await open('/b2b/doorweight');
  expect(asked(client, BOM.CalculatorUsageByUser)[0]?.url).toContain('calCode=Door%20weight');
  await client.type('Height', '1000');
  await client.type('Width', '1000');
  await client.type('Thickness', '10');
  await client.choose('type-of-wood', 'MDF');
  // One square metre, 10 mm thick, is 0.01 m³, which at 750 kg/m³ for MDF gives 7.50 kg.
  expect(client.text()).toContain('7.50 kg');
  const pick = (material: string) => {
    client.element().querySelector<HTMLInputElement>(`[type=radio][value=${material}]`)?.click();
    return client.settle();
  };
  await pick('Aluminium');
  expect(client.text()).toContain('27.00 kg');
  await pick('Wood');
  // With MDF still chosen this would be 7.50 kg again.
  expect(client.text()).toContain('7.00 kg');
});
