/*
 * Goes through the ranking page as an admin: choosing masters for one or both kinds, changing a
 * stored record, and leaving while a choice or a reply is still open. The tests compare the posted
 * bodies with the texts and rows on the page, so the demo server's answers matter as much as the
 * form.
 */
import { ranksOf } from '#demo-server/subjects/community/ranks';
import { Servers } from '#protocol/community/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

async function openRanks() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('rankingmanagement');
  const sent = () =>
    client.requests.filter(({ url }) => url.endsWith(Servers.addRank)).map(({ body }) => body);
  const save = () =>
    client.element().querySelector<HTMLButtonElement>('.action-bar .ant-btn-primary');
  return { client, sent, save };
}

it('sends both masters, and keeps only the refused one to be chosen anew', async () => {
  const { client, sent, save } = await openRanks();
  await client.click('Choose masters');
  expect(save()?.disabled).toBe(true);
  await client.choose('configuredrop', 'Region');
  await client.choose('ranklist', 'Department');
  await client.click('Save');

  const common = { DomainID: client.tenant.domainID, Ref_RankConfigure_ID: 0 };
  expect(sent()).toEqual([
    {
      ...common,
      UserMaster: 'Region',
      Ref_UserMaster_ID: 1,
      ConfigureAndRankList: 'RankConfigure',
    },
    { ...common, UserMaster: 'Department', Ref_UserMaster_ID: 3, ConfigureAndRankList: 'RankList' },
  ]);
  // The demo server accepts the first record and refuses the second, so the texts differ and both
  // are shown.
  expect(client.text()).toContain('Rank Added Successfully.');
  expect(client.text()).toContain('Rank Already Exist.');

  await client.choose('ranklist', 'City');
  await client.click('Save');
  // Two records come from the first save and one from the second: Region, already accepted, isn't
  // sent again.
  expect(sent()).toHaveLength(3);
  expect(sent()[2]).toMatchObject({ UserMaster: 'City', ConfigureAndRankList: 'RankList' });
  expect(client.element().querySelector('app-rank-form')).toBeNull();
});

it('asks before the first choice gets lost', async () => {
  const { client } = await openRanks();
  await client.click('Choose masters');
  document
    .querySelector('#ranklist')
    ?.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true }));
  await client.choose('ranklist', 'City');
  expect(warnsOfLoss()).toBe(true);
});

it('changes the very row that was opened, which may move to the other kind', async () => {
  const { client, sent } = await openRanks();
  const [, second] = client.element().querySelectorAll<HTMLElement>('tbody tr');
  second?.querySelector<HTMLElement>('button')?.click(); // two rows have the same master
  await client.settle();
  await client.choose('ranklist', 'City');
  await client.choose('configuredrop', 'Region');
  await client.click('Save');

  // Two choices were made, but a stored record keeps only the last. So a single request goes out
  // for record 2, now with the kind RankConfigure, and there are still two records afterwards.
  expect(sent()).toMatchObject([
    { Ref_RankConfigure_ID: 2, UserMaster: 'Region', ConfigureAndRankList: 'RankConfigure' },
  ]);
  expect(client.text()).toContain('Rank Updated Successfully.');
  expect(ranksOf(client.tenant)).toHaveLength(2);

  await client.click('Choose masters');
  await client.choose('ranklist', 'City');
  await client.click('Save');
  // After a change, a new record must start from 0 rather than from the id just used.
  expect(sent()[1]).toMatchObject({ Ref_RankConfigure_ID: 0, UserMaster: 'City' });
});

it('shows what was saved to somebody who didn’t wait for it', async () => {
  const { client, save } = await openRanks();
  await client.click('Choose masters');
  await client.choose('configuredrop', 'Region');
  // The status is still 200: this only holds the reply back, so that the form is left before it
  // arrives.
  client.world.faults.push({ path: Servers.addRank, times: 1, status: 200, delay: 50 });
  save()?.click();
  const buttons = [...client.element().querySelectorAll('button')];
  buttons.find(({ textContent }) => textContent.includes('Cancel'))?.click();
  await client.settle();
  // Waits longer than the delay of 50 ms, so that the reply has come and the list can load again.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await client.settle();
  expect(client.text()).toContain('Rank Added Successfully.');
  expect(client.element().querySelector('app-admin-grid')?.textContent).toContain('Region');
});
