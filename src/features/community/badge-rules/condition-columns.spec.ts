/*
 * Checks that two conditions with the same module, activity and number are told apart by the
 * courses that they count, in both lists that show them, and that these courses are asked for only
 * when needed.
 */
import { objectsOf } from '#demo-server/subjects/audiences/module-objects';
import { badgeRulesOf } from '#demo-server/subjects/community/badge-rules';
import { Rules } from '#protocol/community/paths';
import { TestClient } from '#testing/test-client';

it('tells conditions that read alike apart by what they count, and asks for no others', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('badgerules');
  await client.click('More and more courses');
  expect(client.requests.some(({ url }) => url.includes(Rules.RuleCondDtls))).toBe(false);
  const rule = badgeRulesOf(client.tenant).find(({ name }) => name === 'More and more courses');
  const [one, other] = objectsOf(client.tenant, 'COURSE');
  // Gives the first two conditions the same number but one course each. The third still reads
  // differently and so keeps its bare module name.
  for (const [i, object] of [one, other].entries()) {
    const counted = { NumberofActivities: '1', AllCourses: 0, ObjectIDs: String(object?.ID) };
    Object.assign(rule?.conditions[i]?.sent ?? {}, counted);
  }
  await client.click('Back to the list');
  await client.click('More and more courses');
  const names = (list: string) =>
    [...client.element().querySelectorAll(`${list} tbody .name`)].map(({ textContent }) =>
      textContent.trim(),
    );
  const told = [`COURSE: ${one?.Name}`, `COURSE: ${other?.Name}`, 'COURSE'];
  expect([names('app-badge-conditions'), names('app-rule-badge')]).toEqual([told, told]);
  // Delays the details by a second without failing them. Once the first request has used up one of
  // the nine times, loading is under way, and the names must still stand.
  client.world.faults.push({ path: Rules.RuleCondDtls, times: 9, status: 200, delay: 1000 });
  const back = client.comeBack();
  await vi.waitUntil(() => client.world.faults[0]?.times !== 9);
  expect([names('app-badge-conditions'), names('app-rule-badge')]).toEqual([told, told]);
  await back;
});
