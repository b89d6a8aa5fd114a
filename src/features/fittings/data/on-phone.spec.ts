/*
 * Runs the calculator service and its pages on a simulated phone against the demo server,
 * switching the network off and on to see what is stored, shown and sent later. `openPhone` opens
 * the index page for a user and returns helpers, through which the tests drive the service.
 * Results are read in several places: the pages and messages, the JSON files under `data/` on the
 * phone's disk, and the server's own store from `fittingsOf`. After `connect(true)`, tests call
 * `syncBomCaldatatoServer` themselves to pass on what was done offline.
 */
import { map, of } from 'rxjs';
import { ApiService } from '#core/api.service';
import { ModalService } from '#core/modal.service';
import { fittingsOf } from '#demo-server/subjects/fittings/store';
import { BOM } from '#protocol/fittings/paths';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { BomCalService } from './bom-cal.service';

const domainID = 20186;
const cart = {
  param:
    '[{"ParamName":"ArticleNo","ParamValue":"1,5"},{"ParamName":"Quantity","ParamValue":"1,1"}]',
  articleNos: '1,5',
  CalCode: 'Kitchen fittings > DASQUE',
  Platform: 'Android',
};

async function openPhone(user = 'dealer') {
  const phone = new TestPhone();
  const client = new TestClient({ user, tenant: 'calculator', device: phone });
  await client.open('/b2b/index');
  const idOf = (code: string) =>
    client.tenant.accounts.find(({ person }) => person.UserCode === code)?.person.id ?? 0;
  // Switches the client's network and the device's signal together, so that what the device
  // reports agrees with what happens to requests.
  const connect = (isOnline: boolean) => {
    client.online = isOnline;
    phone.isOnline.set(isOnline);
  };
  // Failed requests count too: in the first test, two requests are expected although one of them
  // gets status 500.
  const asked = (path: string) => client.requests.filter(({ url }) => url.includes(path));
  const file = (name: string) => JSON.parse(phone.disk.read(`data/${name}`)) as unknown[];
  const modal = client.get(ModalService);
  /** Closes all messages and returns their texts. */
  const said = () => {
    const texts: unknown[] = [];
    // Closing a message uncovers the next one, so a second call of `said` returns only what has
    // come since.
    for (let one = modal.latest(); one; one = modal.latest()) {
      texts.push(one.text);
      modal.close();
    }
    return texts;
  };
  const thirdPartyUrl = `${location.origin}/outside/shop/AddToCart`;
  return {
    asked,
    client,
    connect,
    file,
    idOf,
    said,
    order: { ...cart, thirdPartyUrl },
    calculators: client.get(BomCalService),
  };
}

it('sends each thing that waited once, and keeps what failed', async () => {
  const { asked, calculators, client, connect, file, idOf, order, said } = await openPhone();
  const [dealer, colleague] = [idOf('dealer'), idOf('colleague')].map(String) as [string, string];
  connect(false);
  await calculators.offlineAddtoCard({ ...order, user: dealer });
  // The same articles for another user.
  await calculators.offlineAddtoCard({ ...order, user: colleague });
  // Repeats the dealer's first order. A duplicate is the same articles for the same user, so three
  // calls leave two entries.
  await calculators.offlineAddtoCard({ ...order, user: dealer });
  expect(said()).toContain('Already added in offline');
  expect(file('storedOfflineAddtoCard.json')).toHaveLength(2);
  await calculators.calculatorUsageByUser(domainID, dealer, 'Tall Units', '', 'Android');

  connect(true);
  // Fails one request only, so that of the two waiting orders one gets through and the other has
  // to stay in the file.
  client.world.faults.push({ path: BOM.AddCart, times: 1, status: 500, delay: 0 });
  // Two runs at once must share the work: two orders make two requests, not four.
  await Promise.all([calculators.syncBomCaldatatoServer(), calculators.syncBomCaldatatoServer()]);
  expect(asked(BOM.AddCart)).toHaveLength(2);
  expect(file('storedOfflineAddtoCard.json')).toHaveLength(1);
  expect(file('calculatorUsagesByUser.json')).toEqual([]);

  // Only the order that failed goes out again, which makes 2 + 1 = 3 requests.
  await calculators.syncBomCaldatatoServer();
  expect(asked(BOM.AddCart)).toHaveLength(3);
  expect(file('storedOfflineAddtoCard.json')).toEqual([]);
  const { shopReports, usages } = fittingsOf(client.tenant);
  // The order of arrival depends on which request failed, so the ids are sorted as texts. The
  // expected list relies on the dealer's id sorting first.
  expect(shopReports.map(({ userID }) => String(userID)).sort()).toEqual([dealer, colleague]);
  expect(shopReports[0]).toMatchObject({ calculator: ' DASQUE', states: ['1', '0'] });
  expect(usages.map(({ calculator }) => calculator)).toEqual(['Tall Units']);
});

it('says on the wish list that what was added offline comes later', async () => {
  const { client, connect } = await openPhone();
  // This visit still has a network, so the phone can store the 300 articles that it has to show
  // offline below.
  await client.open('/b2b/bomcalwishlist');
  await client.open('/b2b/bomcalhome');
  connect(false);
  await client.open('/b2b/bomcalwishlist');
  expect(client.text()).toContain('Recently added articles in Wishlist will be reflected once');
  expect(client.text()).toContain('All articles (300)');
});

it('hides what was deleted offline until the server knows of it', async () => {
  const { calculators, client, connect, file, idOf } = await openPhone();
  const dealer = idOf('dealer');
  const shown = async () => (await calculators.getWishList(domainID, dealer)).length;
  expect(await shown()).toBe(300);
  connect(false);
  await calculators.deleteOfflineWishList(domainID, dealer, ['1', '2']);
  // The refused deletion must not remove anything: the next count is 300 - 2 = 298.
  await expect(calculators.deleteOfflineWishList(domainID, dealer, ['0'])).rejects.toThrow();
  expect(await shown()).toBe(298);
  connect(true);
  expect(await shown()).toBe(298); // the server's list still has the deleted ones
  expect(fittingsOf(client.tenant).wishLists.get(dealer)).toHaveLength(300);
  await calculators.syncBomCaldatatoServer();
  expect(fittingsOf(client.tenant).wishLists.get(dealer)).toHaveLength(298);
  expect(file('offlineWishList.json')).toHaveLength(298);
});

it('keeps its lists when the service sends words in their place', async () => {
  const { calculators, client, connect, idOf } = await openPhone();
  // These are functions, not promises, since each list is read three times: normally, with the bad
  // reply, and offline.
  const lists = [
    () => calculators.getWishList(domainID, idOf('dealer')),
    () => calculators.getFlatData(domainID, 'VN'),
    () => calculators.getDoorMaterialValue(domainID),
  ];
  const all = () => Promise.all(lists.map((read) => read()));
  const before = await all();
  // The reply is a valid list, so checking for an array isn't enough to refuse it; its row has
  // none of the expected fields.
  client.world.retold = () => [{ message: 'Please try again later' }];
  for (const read of lists) await expect(read()).rejects.toThrow();
  connect(false);
  // Offline, the lists come from the phone. They equal the earlier ones only if the bad reply
  // hasn't replaced them there.
  expect(await all()).toEqual(before);
});

it('shows the home without a network, and goes back by the phone’s button', async () => {
  const { client, connect, said } = await openPhone();
  await client.open('/b2b/bomcalhome');
  connect(false);
  await client.open('/b2b/kitchenfittings/12');
  await client.choose('Functionality', 'Push to open');
  const goBack = async () => {
    // Cordova reports the phone's back button as this event on `document`. The page has to settle
    // before its heading is read.
    document.dispatchEvent(new Event('backbutton'));
    await client.settle();
    return client.element().querySelector('h1')?.textContent;
  };
  expect(said()).not.toContain('Please check Internet connection');
  await client.settle();
  expect(await goBack()).toBe('Drawer systems');
  expect(await goBack()).toBe('Kitchen fittings');
  expect(await goBack()).toBe('Fittings calculator');
  // The home has no page above it, so this press asks whether to exit.
  await goBack();
  expect(client.text()).toContain('Are you sure you want to exit?');
});

it('counts an arrival at a calculator once, whatever becomes of the network', async () => {
  const { calculators, client, connect } = await openPhone();
  await client.open('/b2b/kitchenfittings/12');
  // The page stays open while the network goes and returns; neither change may count as another
  // arrival.
  for (const isOnline of [false, true]) {
    connect(isOnline);
    await client.settle();
  }
  await calculators.syncBomCaldatatoServer();
  expect(fittingsOf(client.tenant).usages).toHaveLength(1);
});

/** A phone with the data of a calculator that was changed on the server since. */
async function openChanged() {
  const phone = await openPhone();
  // Gives the phone the old data first, so that the change below is news to it.
  await phone.calculators.getFlatData(domainID, 'VN');
  const { flatData } = fittingsOf(phone.client.tenant);
  const known = flatData.get('VN');
  if (!known) throw new Error('The demo has no VN');
  // Puts a copy in place of the record, so that whatever still holds the old one doesn't change
  // with it.
  flatData.set('VN', { record: { ...known.record, InputData: 'Wood' }, change: 2 });
  return phone;
}

it('has a calculator’s new data also while the home still asks for them', async () => {
  const { calculators } = await openChanged();
  // The home page only stores the data.
  const home = calculators.getFlatData(domainID).catch(() => undefined);
  // Asks while the first call is still under way. That call must not use up the news of the change
  // and leave this one with the old data.
  const found = await calculators.getFlatData(domainID, 'VN');
  await home;
  expect(found).toMatchObject([{ InputData: 'Wood' }]);
});

it('calculates without a network, with what the phone has kept', async () => {
  const { asked, calculators, connect, said } = await openPhone();
  // The phone has stored nothing yet, so reading offline can only fail, with a message.
  connect(false);
  await expect(calculators.getFlatData(domainID, 'VN')).rejects.toThrow();
  expect(said()).toContain('Please check Internet connection');
  connect(true);
  expect(await calculators.getFlatData(domainID, 'NONE')).toEqual([]);
  // The first request for "NONE" found no rows. The second one asks with `isCache` "false", and
  // finding nothing again is an error that names the calculator.
  await expect(calculators.getFlatData(domainID, 'NONE')).rejects.toThrow('NONE');
  expect(asked(BOM.GetFlatData).map(({ url }) => new URL(url).searchParams.get('isCache'))).toEqual(
    ['true', 'false'],
  );
  connect(false);
  // "VN" was never loaded by name, as its only earlier call failed offline. Its rows must have
  // reached the phone since then.
  expect(await calculators.getFlatData(domainID, 'VN')).toMatchObject([{ CalCode: 'VN' }]);
});

it('has a change of a calculator also when the answer that told it got lost', async () => {
  const { calculators, client } = await openChanged();
  const api = client.get(ApiService);
  // Bound, because `get` would lose its `this` when called on its own.
  const ask = api.get.bind(api);
  // The request does reach the server, and only its answer is lost. The mock serves one call, so
  // the next one uses the real `get`.
  vi.spyOn(api, 'get').mockImplementationOnce((path) =>
    ask(path).pipe(
      map(() => {
        throw new Error('The answer got lost');
      }),
    ),
  );
  await expect(calculators.getFlatData(domainID, 'VN')).rejects.toThrow();
  // The phone may not take a change as known before it has the data, or this call would return the
  // old rows.
  expect(await calculators.getFlatData(domainID, 'VN')).toMatchObject([{ InputData: 'Wood' }]);
});

it('goes on with what the phone has when the server says nothing new', async () => {
  const { calculators, client } = await openPhone();
  await calculators.getFlatData(domainID, 'VN');
  // From here on no request reaches the server, so the rows can only be those that the call before
  // has stored.
  vi.spyOn(client.get(ApiService), 'get').mockReturnValue(of(''));
  expect(await calculators.getFlatData(domainID, 'VN')).toMatchObject([{ CalCode: 'VN' }]);
});
