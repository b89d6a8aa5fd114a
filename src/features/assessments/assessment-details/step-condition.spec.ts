/*
 * Checks that the task named for a path's step depends on the exact word that closes it: `PASSED`
 * asks for a pass, while `Passed`, alone or in a longer condition, asks for no more than an
 * attempt.
 */
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { assessmentAddress } from '#testing/learning-address';
import { TestClient } from '#testing/test-client';

it.each([
  ['PASSED', 'pass'],
  ['Passed', 'attempt'],
  ['Passed,Failed/Passed', 'attempt'],
])('tells of a step that closes with %s that he has to %s its assessment', async (word, task) => {
  const client = new TestClient({ user: 'learner' });
  const paths = pathsOf(client.tenant);
  const path = paths.get(501);
  if (path) paths.set(501, { ...path, steps: [['ASSESSMENT', 61, word]] });
  await client.open(assessmentAddress(client, 11, 61));
  expect(client.text()).toMatch(
    new RegExp(`New at the terminal\\s*You need to ${task} this assessment`),
  );
});
