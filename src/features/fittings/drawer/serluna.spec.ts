/*
 * Plays whole visits to the drawer calculator through the test client: answers, width, editor, mat
 * and wish list. Buttons are found by their visible text, and articles are placed with the
 * keyboard. The cases cover what is sent, what is kept or forgotten between visits, and what
 * happens when the user leaves a drawer unfinished.
 */
import { Router } from '@angular/router';
import { EventBus } from '#core/event-bus';
import { BOM } from '#protocol/fittings/paths';
import type { WishListAddRecord } from '#protocol/fittings/records';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { warnsOfLoss } from '#testing/warns-of-loss';

/**
 * Answers the three questions in the order of the plan. The width is left to each test, as it can
 * only be typed after them.
 */
async function openCalculator(address: string, phone?: TestPhone): Promise<TestClient> {
  const device = phone && { device: phone };
  const client = new TestClient({ user: 'dealer', tenant: 'calculator', ...device });
  await client.open(address);
  await client.choose('Height', 'M');
  await client.choose('Finish', 'White');
  await client.choose('NominalLength', '500');
  return client;
}
/**
 * Gives undefined if there is no such button, so a check like `?.disabled` against true also fails
 * when the button is missing.
 */
const button = (client: TestClient, text: string) =>
  [...client.element().querySelectorAll('button')].find((one) => one.textContent.includes(text));
/** Places the chosen article in the drawer, at the first free place. */
async function enter(client: TestClient, where = '.floor'): Promise<void> {
  // The default is the drawer's floor. With ".item", the article goes into a frame that already
  // lies there.
  const place = client.element().querySelector(where);
  place?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  await client.settle();
}

it('puts a drawer’s articles and a mat on the wish list', async () => {
  const client = await openCalculator('/b2b/kitchenfittings/14');
  await client.type('Internal drawer width', '299');
  // 299 is just below the lower limit of 300.
  expect(button(client, 'Lay out')?.disabled).toBe(true);
  await client.type('Internal drawer width', '544');
  await client.click('Lay out');
  // The knife holder can't be chosen while the drawer has no frame to take it.
  expect(button(client, 'Knife holder')?.disabled).toBe(true);
  await client.click('Frame 250');
  await enter(client);
  expect(client.text()).toContain('its respective chipboard back adapter has been added');
  await client.click('Knife holder');
  await enter(client, '.item');
  await client.click('Cross divider');
  expect(client.text()).toContain('Cross Divider cannot be placed on Stand alone articles');
  await client.click('Done');
  expect(client.element().querySelector('dialog')).toBeNull();
  await client.click('Add a drawer mat');
  await client.click('grey felt');
  // The felt is replaced by the cork, so only one mat may reach the wish list.
  await client.click('Choose another mat');
  await client.click('cork');
  await client.click('Add to wish list');
  const sent = client.requests.find(({ url }) => url.includes(BOM.AddWishList));
  // Three choices give four articles, since the adapter was added along with the frame. The
  // numbers and the quantities are parallel lists, joined by "#" in the same order.
  expect(sent?.body).toMatchObject({
    ArticleData: '402.00001#402.00010#402.00020#480.00003',
    QuantityData: '1#1#1#1',
  } satisfies Partial<WishListAddRecord>);
});

it('goes on with a layout, and forgets what wasn’t finished', async () => {
  const client = await openCalculator('/b2b/serlunaconfigurator');
  await client.type('Internal drawer width', '544');
  await client.click('Lay out');
  await client.click('Frame 250');
  await enter(client);
  await client.click('Done');
  // Only direct children of the floor are counted, so articles inside a frame don't count as
  // frames.
  const frames = () => client.element().querySelectorAll('.floor > .item').length;
  await client.click('Start a new');
  expect(frames()).toBe(0);
  // Cancelling drops the new, empty drawer, and the list from the finished one is still shown.
  await client.click('Cancel');
  expect(client.text()).toContain('402.00001');
  // Another finish makes the result of the answers invalid and clears the width, so both the
  // length and the width are entered again below.
  await client.choose('Finish', 'Anthracite');
  expect(button(client, 'Go on')?.disabled).toBe(true);
  await client.choose('NominalLength', '500');
  await client.type('Internal drawer width', '544');
  await client.click('Go on');
  // The frame isn't taken over into the drawer with the other finish, and the user is told which
  // article is missing.
  expect(frames()).toBe(0);
  expect(client.text()).toContain('left out: 402.00001');
});

it('keeps a finished layout until somebody else signs in', async () => {
  const client = await openCalculator('/b2b/kitchenfittings/14');
  await client.type('Internal drawer width', '544');
  await client.click('Lay out');
  await client.click('Frame 250');
  await enter(client);
  await client.click('Done');
  // The other page removes the calculator, so the layout can only come back from the service.
  await client.open('/b2b/bomcalwishlist');
  await client.open('/b2b/kitchenfittings/14');
  expect(client.text()).toContain('Go on');
  // The same page stays open, so this also shows that the button follows the signal at once.
  client.get(EventBus).publish('signIn');
  await client.settle();
  expect(client.text()).not.toContain('Go on');
});

it('turns a phone back however the drawer is left, and works without mats', async () => {
  const phone = new TestPhone();
  const turned = vi.spyOn(phone, 'lockOrientation');
  const client = await openCalculator('/b2b/kitchenfittings/14', phone);
  await client.type('Internal drawer width', '544');
  await client.click('Lay out');
  await client.open('/b2b/bomcalhome');
  // The screen is locked once when the editor opens and released once with null, although the
  // drawer was left with neither "Done" nor "Cancel".
  expect(turned.mock.calls).toEqual([['landscape'], [null]]);
});

it('asks before a drawer is lost, but not before there is something in it', async () => {
  const client = await openCalculator('/b2b/kitchenfittings/14');
  await client.type('Internal drawer width', '544');
  await client.click('Lay out');
  // An open but empty drawer has nothing to lose.
  expect(warnsOfLoss()).toBe(false);
  await client.click('Frame 250');
  await enter(client);
  expect(warnsOfLoss()).toBe(true);
  // Awaiting this would block the test, as the click that answers the question comes later.
  void client.get(Router).navigateByUrl('/b2b/bomcalhome'); // ends when the question is answered
  await vi.waitFor(() => expect(client.text()).toContain('discard your changes'));
  await client.click('Leave');
  expect(location.pathname).toBe('/b2b/bomcalhome');
});
