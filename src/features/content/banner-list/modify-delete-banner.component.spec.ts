/*
 * Runs the banner list against a demo server, from ticking rows to the message shown. The tests
 * cover the limit on how many banners change at once, the question before a deletion, and replies
 * that refuse or are empty. They look at the server's data or the requests sent as well as the
 * text on the page.
 */
import { bannersOf } from '#demo-server/subjects/content/banners';
import { bannerModule } from '#protocol/content/paths';
import { widgetsModuleKeys } from '#protocol/home/paths';
import { signedCalls, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

/**
 * Opens the list as an administrator whose tenant has the given limit. The returned act ticks
 * banners by a part of their name, then clicks a button.
 */
async function openBanners(limit = '3') {
  const client = new TestClient({ user: 'admin' });
  tenantOf(client.world, 'b2b').settings['txtNumberOfActiveBanner'] = limit;
  await client.open('/admin/subpagelist/700/modifydeletebanner');
  const act = async (names: string[], button: string) => {
    for (const name of names) await client.tick(name);
    await client.click(button);
  };
  return { client, act };
}

// Two banners are within the limit of 3. After the success nothing is ticked any more.
it('activates banners, which learners then see', async () => {
  const { client, act } = await openBanners();
  await act(['Drums', 'Lift with'], 'Activate');

  expect(client.text()).toContain('Selected Banners Activated Successfully.');
  expect(client.text()).not.toContain('ticked');
  const learner = signedCalls(client.world, 'b2b', 'learner');
  const { body } = learner(
    'GET',
    `${widgetsModuleKeys.bannerDetails}?DomainID=20184&language_id=7`,
  );
  expect(JSON.stringify(body)).toContain('Drums');
});

// Four is more than 3, and neither "" nor "none" is a number, so no count passes. The first case
// shows that the limit holds for deactivation too.
it.each([
  ['3', 'Deactivate'],
  ['', 'Activate'],
  ['none', 'Activate'],
])('with room for "%s" sends nothing for four ticked banners', async (limit, button) => {
  const { client, act } = await openBanners(limit);
  await act(['Drums', 'Lift with', 'cones', 'cabinets'], button);
  expect(client.text()).toContain('You cannot change more than');
  expect(client.text()).toContain('4 ticked');
  expect(client.requests.filter(({ url }) => url.includes('ManageBanner'))).toEqual([]);
});

// The first click only opens the question, so the number of banners may change only after the
// dialog's main button is clicked.
it.each([
  ['Safe under', 'You cannot Delete Activate banner.', true],
  ['extinguisher', 'You Cannot Delete Activated Child Banner.', true],
  ['Drums', 'Banner Deleted Successfully.', false],
])('asks before it deletes "%s", then says: %s', async (name, message, isLeft) => {
  const { client, act } = await openBanners();
  const count = () => bannersOf(client.tenant).length;
  const before = count();
  await act([name], 'Delete');
  expect(count()).toBe(before);

  client.element().querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();

  expect(client.text()).toContain(message);
  expect(count()).toBe(isLeft ? before : before - 1);
  // A success is announced as a status, a refusal as an alert.
  const kind = message === 'Banner Deleted Successfully.' ? 'status' : 'alert';
  expect(client.element().querySelector(`app-alert [role=${kind}]`)?.textContent).toContain(
    message,
  );
});

// Status 204 brings no message. It must show an error, although '*' in bannerReplies takes unknown
// texts for a success.
it('takes an empty reply for no success', async () => {
  const { client, act } = await openBanners();
  client.world.faults.push({ path: bannerModule.modifyBanner, times: 1, status: 204, delay: 0 });
  await act(['Drums'], 'Activate');
  expect(client.element().querySelector('[role=alert]')?.textContent).toContain('wrong');
});
