/*
 * Tests the unlocking at two levels. The first two tests call lockedRows and lockedQuery directly
 * with small records, while the others work the whole page through TestClient and look at the
 * requests it sent. The last one also asks the same simulated server as a learner, to see that
 * unlocking has an effect beyond the admin's page.
 */
import { assessModule, UnlockAssessment } from '#protocol/assessments/paths';
import type { UnlockRequest } from '#protocol/assessments/unlocking';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { lockedQuery, lockedRows } from './locked-rows';

const user = (Ref_User_ID: number | string, FirstName: string) => ({
  Ref_User_ID,
  FirstName,
  LastName: 'Maas',
  Active: 0,
});

it('shows a row for each locked assessment of each user, and nobody’s rows for none', () => {
  // The ids mix numbers and text, so '2' has to match 2. Of the two Department values for user 1
  // the later one, 'Gate', wins; 'department' in lower case doesn't match, which leaves '-' for
  // Finn. The record of user 9 has no user and gives no row.
  const rows = lockedRows({
    users: [user(1, 'Edda'), user('2', 'Finn')],
    userMasters: [
      { Ref_User_ID: 1, MasterName: 'Department', UserMaster: 'Yard' },
      { Ref_User_ID: 1, MasterName: 'Department', UserMaster: 'Gate' },
      { Ref_User_ID: 2, MasterName: 'department', UserMaster: 'Yard' },
    ],
    lockedAssessment: [
      { Ref_User_ID: 2, AssessmentAssignIDs: 23, AssessmentMandatory: 1 },
      { Ref_User_ID: 1, AssessmentAssignIDs: 11, AssessmentLevel: null },
      { Ref_User_ID: 1, AssessmentAssignIDs: 12, AssessmentLevel: 'Beginner' },
      { Ref_User_ID: 9, AssessmentAssignIDs: 99 },
    ],
  });
  const shown = rows.map((row) => [
    ...[row.AssessmentAssignIDs, row['Name'], row['Department'], row['Active']],
    ...[row['AssessmentLevel'], row['AssessmentMandatory']],
  ]);
  // The rows follow the order of the users, not that of the records: 23 comes first in the reply
  // but last here.
  expect(shown).toEqual([
    [11, 'Edda Maas', 'Gate', 'No', '-', 'No'],
    [12, 'Edda Maas', 'Gate', 'No', 'Beginner', 'No'],
    [23, 'Finn Maas', '-', 'No', '-', 'Yes'],
  ]);
});

it('sends the filters in their order, the later ones before the earlier', () => {
  // AssessmentStatus occurs twice, and 'All' wins because records are spread after learning.
  // NumberofAttemptsFrom and ViewMode aren't among lockedFilters, so they are dropped.
  const query = lockedQuery({
    learning: { TopicIDs: '1', AssessmentStatus: 'Active', NumberofAttemptsFrom: '2' },
    records: { AssessmentStatus: 'All', ViewMode: 'Normal' },
    filled: [],
  });
  // Compares text because toEqual would ignore the order of the keys.
  expect(JSON.stringify(query)).toBe(
    '{"UserFieldCode":"","UserFieldValue":"","AudienceIDs":"","TopicIDs":"1","AssessmentStatus":"All"}',
  );
});

it('tells the keys of ticked records, and offers all assessments whatever topics are ticked', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('assessment/unlock');
  await client.tick('Assessment Topic');
  await client.tick('Office');
  await client.tick('Assessment Name');
  await client.tick('Crane licence');
  await client.tick('What became of it');
  await client.tick('Not passed');
  await client.click('View Report');
  const sent = client.requests.findLast(({ url }) => url.endsWith(UnlockAssessment.locked))?.body;
  expect(sent).toMatchObject({ AssessmentIDs: '73', UserAssessmentStatus: 'Failed' });
});

it('unlocks what is ticked, and keeps the ticks when the server refuses', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('assessment/unlock');
  await client.click('View Report');
  const ask = signedCalls(client.world, 'b2b', 'learner');
  // Sends a new request on each call, so the same check can be made before and after unlocking.
  const seen = () => JSON.stringify(ask('GET', `${assessModule.assessment}72`).body);
  expect(seen()).toContain('Locked');
  // Looks the button up again each time, so a redrawn page can't leave the test with an old
  // element.
  const button = () =>
    [...client.element().querySelectorAll('button')].find(({ textContent }) =>
      textContent.includes('Unlock'),
    );
  expect(button()?.disabled).toBe(true);
  // The checkbox in the table's head ticks all 25 rows at once.
  client.element().querySelector<HTMLInputElement>('thead input[type=checkbox]')?.click();
  await client.settle();
  expect(client.text()).toContain('25 ticked');

  const path = UnlockAssessment.unlockAssess;
  // The fault holds for one request: the first click on Unlock gets status 500 and the second goes
  // through.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Unlock');
  expect(client.text()).toContain('25 ticked');
  await client.click('Unlock');
  expect(client.text()).toContain('The assessments are open again.');
  // The rows are gone because a successful unlock resets the search.
  expect(client.element().querySelector('tbody')).toBeNull();
  expect(seen()).toContain('Launch');
  const sent = client.requests.findLast(({ url }) => url.endsWith(path))?.body as UnlockRequest;
  // All 25 ids went out in a single request.
  expect(sent.AssessmentAssignIDs.split(',')).toHaveLength(25);

  // The same search now finds nothing, since every row it gave before has been unlocked.
  await client.click('View Report');
  expect(client.text()).toContain('Nothing matches the search.');
});
