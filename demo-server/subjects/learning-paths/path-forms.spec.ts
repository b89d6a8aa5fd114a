/*
 * Checks in each of the two tenants that the first step of path 502 names a feedback form, and
 * that asking for this form by its id yields exactly one row.
 */
import { newWorld } from '#demo-server/new-world';
import { learningpath, type LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { feedbackModuleKeys } from '#protocol/surveys/paths';
import { signedCalls } from '#testing/signed-calls';

it.each(['b2b', 'b2c'] as const)('has the form that a path asks for, in %s', (tenant) => {
  const call = signedCalls(newWorld(), tenant, 'learner');
  const [step] = call('GET', `${learningpath.getDetails}502`).body as LearningPathDetailsRow[];
  expect(step?.Ref_FF_ID).toBeGreaterThan(0);
  const { body } = call(
    'GET',
    `${feedbackModuleKeys.feedbackFormGet}?FeedbackID=${step?.Ref_FF_ID}`,
  );
  expect(body).toHaveLength(1);
});
