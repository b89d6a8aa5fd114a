/*
 * Drives the page of training requests through a test client, with the demo server's data behind
 * it. The tests follow a request that is taken, one that is refused and one whose answer is lost,
 * and check which trainings are left out. They share `openNeeds`, then filter, tick and send, and
 * compare the offer with the list of requests.
 */
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { needsOf } from '#demo-server/subjects/competencies/training-requests';
import { LNA } from '#protocol/competencies/paths';
import { TestClient } from '#testing/test-client';

async function openNeeds(user = 'learner') {
  const client = new TestClient({ user });
  await client.open('/b2b/lna');
  // A function, as is `requests`, so that each call reads the page as it is at that moment.
  const offered = () => client.element().querySelector('app-admin-grid')?.textContent ?? '';
  const requests = () => client.element().querySelector('.rows')?.textContent ?? '';
  const filter = (text: string) => client.fill('.filter-row input', text);
  return { client, filter, offered, requests };
}

it('requests what is ticked, and offers it no more until somebody has decided', async () => {
  const { client, filter, offered, requests } = await openNeeds();
  expect(requests()).toMatch(/Hearing people out\s*Accepted\s*From next month/);
  await filter('berth');
  await client.tick('Berth plans');
  await client.click('Request');
  const { id = 0 } =
    trainingNamesOf(client.tenant).find(({ name }) => name === 'Berth plans') ?? {};
  const sent = client.requests.find(({ url }) => url.endsWith(LNA.PostRequestNewTraining));
  expect(sent?.body).toEqual({ DomainID: 20184, TrainingIDs: String(id) });
  expect(client.text()).toContain('Your requests have been sent.');
  expect(requests()).toMatch(/Berth plans\s*Not decided yet/);
  expect(offered()).not.toContain('Berth plans');
});

it('says why a request was refused', async () => {
  const { client, filter } = await openNeeds();
  await filter('berth');
  await client.tick('Berth plans');
  const training = trainingNamesOf(client.tenant).find(({ name }) => name === 'Berth plans');
  const decision = { status: '0', remark: '' };
  // Enters the request on the server after the page has loaded, so the page still offers a
  // training that is already requested.
  needsOf(client.tenant).requests.push({
    userCode: 'learner',
    trainingID: training?.id ?? 0,
    decision,
  });
  await client.click('Request');
  expect(client.text()).toContain('Training is requested already');
  await client.click('Request'); // the refused training was unticked, so nothing is sent
  const sent = client.requests.filter(({ url }) => url.endsWith(LNA.PostRequestNewTraining));
  // Two clicks, one request: the reload after the refusal took the training off the offer, and its
  // tick with it.
  expect(sent).toHaveLength(1);
});

it('shows a request that was taken though no answer came', async () => {
  const { client, filter, offered, requests } = await openNeeds();
  await filter('berth');
  await client.tick('Berth plans');
  const path = LNA.PostRequestNewTraining;
  // With `acts`, the server carries out the request and still answers 504, so only the reload can
  // show that it arrived.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Request');
  expect(client.text()).toContain('it may still have worked');
  expect(client.text()).not.toContain('1 ticked');
  expect(requests()).toMatch(/Berth plans\s*Not decided yet/);
  expect(offered()).not.toContain('Berth plans');

  await filter('');
  await client.tick('Crane licence');
  // Now the request and the reload after it both fail. "Crane licence" stays on offer, while
  // "Berth plans" stays hidden thanks to the last list that came.
  for (const lost of [path, LNA.GetRequestedTraining])
    client.world.faults.push({ path: lost, times: 1, status: 500, delay: 0 });
  await client.click('Request');
  expect(client.text()).toContain('could not be loaded');
  expect(offered()).toContain('Crane licence');
  expect(offered()).not.toContain('Berth plans');
});

// "Boats away" is stored as not meant for the needs analysis, and an admin's rights don't change
// that on this page.
it.each(['learner', 'admin'])('doesn’t offer %s what the analysis leaves out', async (user) => {
  const { filter, offered } = await openNeeds(user);
  await filter('boats');
  expect(offered()).not.toContain('Boats away');
});
