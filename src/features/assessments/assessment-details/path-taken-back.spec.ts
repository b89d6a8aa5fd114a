/*
 * Checks how the details page of an assessment treats the learning path that led the learner
 * there, above all once path 501 has been withdrawn from him. Each test withdraws it on the demo
 * server and sets the way here before the page opens, then clicks and reads the page's text.
 */
import { SentProgress } from '#data/courses/sent-progress';
import { WayHere } from '#data/way-here';
import { withdrawnOf } from '#demo-server/subjects/assignment/assignments';
import { assessmentAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

it('starts the learner’s own assessment after a path that led to it was taken back', async () => {
  const client = new TestClient({ user: 'learner' });
  withdrawnOf(client.tenant).add('learner LearningPathIDs 501');
  client.get(WayHere).toAssessment(61, 501);
  await client.open(assessmentAddress(client, 11, 61));

  await client.click('Enrol');
  expect(client.text()).toContain('This learning path isn’t open to you');

  await client.click('Start the assessment');
  expect(client.text()).toContain('Question 1 of');
  expect(client.text()).not.toContain('This learning path isn’t open to you');
});

it.each([
  ['joins its path', 503],
  ['reads nothing of a path that refuses him', 501],
])('whoever began an assessment before it was known whose the path is %s', async (_, id) => {
  const client = new TestClient({ user: 'learner' });
  withdrawnOf(client.tenant).add('learner LearningPathIDs 501');
  client.get(WayHere).toAssessment(61, id);
  const fault = { times: 1, status: 500, delay: 0 };
  // The first request for his paths fails, so the page opens without knowing whether this one is
  // his.
  client.world.faults.push({ ...fault, path: 'v1/LearningPath/Assigned' });
  await client.open(assessmentAddress(client, 11, 61));
  // With status 200 this fault refuses nothing. Its delay holds the questions back, so that the
  // paths can come first.
  client.world.faults.push({ ...fault, path: 'v1/Assess/Assessment/61', status: 200, delay: 500 });
  const started = client.click('Start the assessment');
  client.get(SentProgress).grow(); // the paths load anew while the questions still load
  await started;

  const joined = () => client.requests.filter(({ url }) => url.includes('Catalogue/Enroll'));
  await vi.waitFor(() => expect(joined()).toHaveLength(1));
  // A refusal would show its message by now, so its absence below means something.
  await client.settle();
  expect(client.text()).toContain('Question 1 of');
  expect(client.text()).not.toContain('This learning path isn’t open to you');
});
