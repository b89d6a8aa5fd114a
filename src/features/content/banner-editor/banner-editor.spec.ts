/*
 * Checks the rules for a banner's fields directly, and the editor as a whole against the demo
 * server. The tests open a banner by its id, act as its user would, and compare the records sent
 * with what the server then holds or a learner gets. Several change the demo data between opening
 * and saving, to play a colleague who works on the same banner.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { FileStore } from '#core/file-store';
import { ModalService } from '#core/modal.service';
import { bannersOf } from '#demo-server/subjects/content/banners';
import type { BannerPicture } from '#demo-server/subjects/content/demo-banners';
import { RuleConditionModule } from '#protocol/audiences/paths';
import type { BannerRecord } from '#protocol/content/banners';
import { bannerModule } from '#protocol/content/paths';
import { widgetsModuleKeys } from '#protocol/home/paths';
import { chooseFile } from '#testing/choose-file';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { bannerFaults, type BannerForm, readBanner } from './banner-form';

/**
 * A form without faults. Each row of the table below changes just what it is about, so any fault
 * found comes from that change.
 */
const whole: BannerForm = {
  ...readBanner([], []),
  name: 'Ice',
  pictures: [{ file: 'a.png', isActive: true }],
};

// Expected faults stand in the order in which bannerFaults lists its fields. Among the addresses,
// a third slash is allowed, but a port or a query is refused because ":" and "?" aren't among the
// permitted characters. Text before the scheme fails as well, since the pattern starts at the
// beginning.
it.each<[Partial<BannerForm>, string[]]>([
  [{}, []],
  [{ name: ' ', pictures: [] }, ['ENTERBANNERNAME', 'CHOOSEFILEFORDEFAULTLANGUAGE']],
  [{ link: '1' }, ['SELECTATTACHMENTRELATEDTO']],
  [{ link: '1', module: '1' }, []],
  [{ link: '2' }, ['SELECTBANNERLINKURL']],
  [{ link: '3' }, ['SELECTATTACHDOCUMENT']],
  ...['https://www.example.org/a_b/c-d.html', 'http:///quay'].map((address): [object, string[]] => [
    { link: '2', address },
    [],
  ]),
  ...[
    'javascript:alert(1)',
    'https://a.example:81/',
    'https://a.example/?b',
    'see https://a.example',
  ].map((address): [object, string[]] => [{ link: '2', address }, ['ENTERVALIDURL']]),
])('finds what is wrong with %j', (change, faults) => {
  const found = Object.values(bannerFaults({ ...whole, ...change })).filter(Boolean);
  expect(found).toEqual(faults);
});

it('lets an unchanged address of the web stay, but no script', () => {
  // The address is passed as the stored one too, so it counts as unchanged. That excuses the
  // query, but the exception needs http or https at the start, which a script lacks.
  const faultOf = (address: string) => bannerFaults({ ...whole, link: '2', address }, address);
  expect(faultOf('https://a.example/?b').address).toBe('');
  expect(faultOf('javascript:alert(1)').address).toBe('ENTERVALIDURL');
});

/**
 * Opens the editor for a banner; the id 0 opens it for a new one. The change is made to the demo
 * data before the page loads, so the form starts from it.
 */
async function openBanner(id: number, change?: (pictures: BannerPicture[]) => unknown) {
  // Stands in for the browser's decoding of pictures. The name alone decides the size: tall.png is
  // 301 pixels high, one more than the 300 allowed.
  vi.stubGlobal('createImageBitmap', ({ name }: File) =>
    Promise.resolve({ width: 1200, height: name === 'tall.png' ? 301 : 300, close: () => 0 }),
  );
  const client = new TestClient({ user: 'admin' });
  vi.spyOn(client.get(ModalService), 'success').mockResolvedValue();
  change?.(bannersOf(client.tenant).find((banner) => banner.id === id)?.pictures ?? []);
  const word = encodeURIComponent(client.get(EncryptedStorage).addressId(id));
  await client.open(`/admin/subpagelist/700/addmodifybanner/${word}`);
  const pick = async (at: number, name: string, content = '\x89PNG') => {
    const field = client.element().querySelectorAll<HTMLInputElement>('[type=file]')[at];
    // One byte for each letter. As text, "\x89" would be encoded as two bytes, and the file would
    // no longer start like a PNG.
    const bytes = Uint8Array.from(content, (letter) => letter.charCodeAt(0));
    const file = new File([bytes], name, { type: 'image/png' });
    // The files of an input can't be set to a plain array, so the property is redefined on the
    // element. It is configurable to let a test pick again in the same field.
    Object.defineProperty(field, 'files', { value: [file], configurable: true });
    field?.dispatchEvent(new Event('change'));
    await client.settle();
  };
  // The bodies in the order of sending, so saves()[1] is the second save of a test.
  const saves = () =>
    client.requests.flatMap(({ url, body }) =>
      url.endsWith(bannerModule.bannerAddModify) ? [body as BannerRecord] : [],
    );
  // Asks for the banners as a learner would, which shows whether an assignment has any effect
  // outside the editor.
  const seen = () => {
    const learner = signedCalls(client.world, 'b2b', 'learner');
    const path = `${widgetsModuleKeys.bannerDetails}?DomainID=20184&language_id=7`;
    return JSON.stringify(learner('GET', path).body);
  };
  return { client, pick, saves, seen };
}

it('adds a banner, then only offers to give it to audiences, who see it', async () => {
  const { client, pick, saves, seen } = await openBanner(0);
  await client.type('Name', 'Ice on the quay');
  await client.click('Save');
  expect(client.text()).toContain('Choose a picture for the first language.');
  expect(saves()).toEqual([]);

  await pick(0, 'ice.png');
  await pick(1, 'tall.png');
  expect(client.text()).toContain('tall.png: The picture can be 1200 × 300 pixels at most.');
  // This file passes the checks for type and size. It is refused for its content, so the message
  // is a different one from that for tall.png.
  await pick(1, 'ijs.png', 'no picture');
  expect(client.text()).toContain('Input file is not proper!!');
  await client.tick('Learners see it');
  await client.click('Save');
  // The picture was refused, and the user is told so before anything is saved.
  expect(saves()).toEqual([]);
  await client.click('Close');
  await client.click('Save');
  expect(client.text()).toContain('Banner Added Successfully. Please Scroll Down For Assignment');
  const [first, second] = saves()[0]?.bannerFiles ?? [];
  expect(first).toMatchObject({ bannerStatus: 'ACTIVE', languageID: 7, bannerID: 0 });
  expect(first?.bannerFilePath).toMatch(/^Download\/Banner\/.*ice.png$/);
  // The second language goes without a picture after both refusals, and is sent as inactive with
  // an empty path.
  expect(second).toMatchObject({ bannerStatus: 'INACTIVE', bannerFilePath: '' });
  // The form is gone after adding, because saving again would add a second banner. Only the list
  // of audiences is left.
  expect(client.element().querySelector('#name')).toBeNull();
  expect(seen()).not.toContain('Ice on the quay');

  await client.click('Go on with these');
  expect(client.text()).toContain('Choose something first.');
  for (const name of ['Everybody in the north', 'Everybody in the south', 'Overseas'])
    await client.tick(name);
  await client.click('Go on with these');
  await client.click('Assign');
  expect(seen()).toContain('Ice on the quay');
});

it('saves an untouched banner as it was, and returns to the list', async () => {
  const { client, saves } = await openBanner(1);
  // A copy, so that the comparison below can't be with an object that the save itself has changed.
  const before = structuredClone(bannersOf(client.tenant)[0]);
  await client.click('Save');
  expect(saves()[0]).toMatchObject({ bannerID: 1, bannerType: 1, moduleTopic_ID: 11 });
  expect(bannersOf(client.tenant)[0]).toEqual({
    ...before,
    link: { kind: '1', module: 1, item: '101', topic: 11, address: '', document: '' },
  });
  expect(location.pathname).toContain('modifydeletebanner');
  expect(client.text()).toContain('Banner Modified Successfully.');
});

it('keeps the picture that a colleague has chosen for another language meanwhile', async () => {
  const { client, pick, saves } = await openBanner(1);
  await pick(0, 'own.png');
  // The colleague changes the second language only. The user's own picture for the first one has
  // to survive the merge, and so does this one.
  Object.assign(bannersOf(client.tenant)[0]?.pictures[1] ?? {}, { path: '/theirs.png' });
  await client.click('Save');
  expect(saves()[0]?.bannerFiles.map((one) => one.bannerFilePath)).toEqual([
    expect.stringContaining('own'),
    '/theirs.png',
  ]);
});

it('keeps what a colleague has changed while a document was on its way', async () => {
  const { client, saves } = await openBanner(1);
  await client.choose('link', 'A document');
  const map = new File(['%PDF-1'], 'map.pdf', { type: 'application/pdf' });
  await chooseFile(client, map, '[for=document]');
  // The slow reply leaves time for a colleague's change while the document is being uploaded.
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 300 });
  const saving = client.click('Save');
  // The change must come after the upload has begun and before the save goes out. Waiting for the
  // upload makes sure of the first.
  await expect.poll(() => client.get(FileStore).uploads()).toHaveLength(1);
  for (const banner of bannersOf(client.tenant)) Object.assign(banner, { header: 'Theirs' });
  await saving;
  await expect.poll(saves).toMatchObject([{ bannerHeader: 'Theirs' }]);
});

// Pictures are matched to languages by position alone. One row more than there are languages means
// that a language went, and one row less that one came. Either way the save has to wait until the
// user has confirmed the pictures.
it.each([
  [
    'went',
    (all: BannerPicture[]) => all.splice(1, 0, { id: 50, languageID: 3, path: '', isActive: true }),
  ],
  ['came', (all: BannerPicture[]) => all.pop()],
])('gives no language the picture of another once one %s', async (_, change) => {
  const { client, saves } = await openBanner(1, change);
  await client.click('Save');
  expect(client.text()).toContain('Check that each language has its own picture');
  expect(saves()).toEqual([]);
  await client.tick('I have checked');
  await client.click('Save');
  expect(saves()).toHaveLength(1);
});

it('leads to what was chosen, and forgets that with another kind of link', async () => {
  const { client, saves } = await openBanner(4);
  await client.choose('link', 'Something to learn');
  await client.choose('module', 'Library');
  await client.choose('item', 'Radio discipline');
  await client.type('Name', 'Know your extinguisher');
  await client.click('Save');
  // The refused save leaves the form open with its values, so the test can go on with another kind
  // of link in the same editor.
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain('Already Exists');
  expect(saves()[0]).toMatchObject({ bannerType: 4, moduleData_ID: '503', moduleTopic_ID: 1 });
  await client.choose('link', 'A web address');
  await client.type('Address', 'https://www.example.org');
  await client.type('Name', 'Look');
  await client.click('Save');
  // Nothing of the Library remains: the cleared module is sent as 0, and so are its item and
  // topic.
  expect(saves()[1]).toMatchObject({
    bannerType: 0,
    moduleData_ID: 0,
    moduleTopic_ID: 0,
    bannerText: 'https://www.example.org',
  });
});

// Other choices are cleared at the save and not when the field changes. The item 101 with its
// topic 11 is therefore still kept under its module when the user returns.
it.each([
  ['module', 'Library', 'Elearn'],
  ['link', 'A web address', 'Something to learn'],
])('leads where it led once another %s is taken back', async (field, other, own) => {
  const { client, saves } = await openBanner(1);
  await client.choose(field, other);
  await client.choose(field, own);
  await client.click('Save');
  const target = { bannerType: 1, moduleData_ID: '101', moduleTopic_ID: 11, bannerText: '' };
  expect(saves()[0]).toMatchObject(target);
});

it('sends the topic of an item whose list doesn’t come a second time', async () => {
  const { client, saves } = await openBanner(1);
  await client.choose('item', 'Crane signals');
  await client.choose('module', 'Library');
  const path = RuleConditionModule.GetModuleListForRuleCondition;
  // The fault is set after the first list has come, so it hits the second request for Elearn's
  // items. The topic 3 can then only come from what was kept when Crane signals was chosen.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.choose('module', 'Elearn');
  await client.click('Save');
  expect(saves()[0]).toMatchObject({ moduleData_ID: '107', moduleTopic_ID: 3 });
});

it('shows no form for a banner that cannot be loaded', async () => {
  const { client } = await openBanner(999);
  expect(client.element().querySelector('#name')).toBeNull();
  expect(client.text()).toContain('This can’t be found');
});
