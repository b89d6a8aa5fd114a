import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { shareOf } from '#demo-server/subjects/learning-paths/shares';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

it.each([
  ['at once', 0],
  ['once the server takes its result, though the page is closed by then', 1],
])('lets the paths around an assessment count it %s', async (_, refusals) => {
  const client = new TestClient({ user: 'learner' });
  const { tenant, world } = client;
  const published = publishedAssessments(tenant);
  published.all = published.all.map((one) =>
    one.id === 65 ? { ...one, config: { ...one.config, passingScore: 0 } } : one,
  );
  world.faults.push({ path: 'v1/Assess/Status', times: refusals, status: 500, delay: 0 });
  const share = () => shareOf({ account: accountOf(world, 'b2b', 'learner'), tenant }, 514);
  await client.open(`/launchassessment;assessmentID=${encryptText('65')}`);

  await client.click('Hand in');
  await client.click('Hand in all the same');
  if (refusals) {
    expect(share()).toBe(0);
    await client.open('/b2b/library');
  }

  await expect.poll(share).toBe(50);
});
