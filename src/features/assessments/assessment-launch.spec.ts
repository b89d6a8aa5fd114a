/*
 * Checks the page that opens one assessment from an address, with and without a sign-in in it. The
 * tests follow a result into the learning path around the assessment, and a sign-in that is
 * overtaken by another tab.
 */
import { AppSessionObject } from '#core/app-session-object';
import { demoPassword } from '#demo-server/demo-accounts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { shareOf } from '#demo-server/subjects/learning-paths/shares';
import { enAppSession } from '#protocol/session-keys';
import { loginModule } from '#protocol/sign-in/paths';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';

it.each([
  ['at once', 0],
  ['once the server takes its result, though the page is closed by then', 1],
])('lets the paths around an assessment count it %s', async (_, refusals) => {
  const client = new TestClient({ user: 'learner' });
  const { tenant, world } = client;
  const published = publishedAssessments(tenant);
  // With a passing score of 0, an attempt handed in without answers passes too.
  published.all = published.all.map((one) =>
    one.id === 65 ? { ...one, config: { ...one.config, passingScore: 0 } } : one,
  );
  // In the first case `times` is 0, so the fault never strikes. In the second it refuses the
  // result once.
  world.faults.push({ path: 'v1/Assess/Status', times: refusals, status: 500, delay: 0 });
  const share = () => shareOf({ account: accountOf(world, 'b2b', 'learner'), tenant }, 514);
  await client.open(`/launchassessment;assessmentID=${encryptText('65')}`);

  await client.click('Hand in');
  await client.click('Hand in anyway');
  if (refusals) {
    expect(share()).toBe(0);
    // Another page gives the outbox its next chance to send, and the fault is used up by then.
    await client.open('/b2b/library');
  }

  await expect.poll(share).toBe(50);
});

it('opens after the sign-in for whoever comes by a link that signs nobody in', async () => {
  const client = new TestClient();
  await client.open(`/launchassessment;assessmentID=${encodeURIComponent(encryptText('62'))}`);
  await client.type('Username', 'learner');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  await vi.waitFor(() => expect(client.text()).toContain('Question 1'));
});

it('takes nobody’s session away if he has signed in in another tab before a link could', async () => {
  const client = new TestClient();
  // The sign-in succeeds, but late. The object is kept in a variable because its `times` counts
  // down.
  const late = { path: loginModule.signIn, times: 1, status: 200, delay: 1500 };
  client.world.faults.push(late);
  const [id, crunch] = ['62', `learner:${demoPassword}:20184`].map(encryptText);
  const opening = client.open(`/launchassessment;assessmentID=${id};crunch=${crunch}`);
  // At 0 the sign-in is under way, so the session written next comes before its reply.
  await vi.waitFor(() => expect(late.times).toBe(0), 10_000);
  Object.assign(localStorage, signedIn(client.world, 'b2b', 'manager'));
  await opening;
  const user = () => client.get(AppSessionObject).text(enAppSession.UserCode);
  await vi.waitFor(() => expect(client.text()).toContain('Somebody else has signed in'));
  expect(user()).toBe('manager');
  expect(client.text()).not.toContain('Question 1');
  // The page still holds the credential from the address, so the learner's own click can sign him
  // in over the manager.
  await client.click('Try again');
  await vi.waitFor(() => expect(client.text()).toContain('Question 1'));
  expect(user()).toBe('learner');
});
