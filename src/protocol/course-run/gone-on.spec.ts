import { caughtUp } from '#protocol/course-run/gone-on';
import { keep } from '#protocol/course-run/waiting-progress';

it('takes the same score as a number from the server for no news', () => {
  const obj = { 'cmi.core.lesson_status': 'incomplete', 'cmi.core.score.raw': '95.00' };
  const text = JSON.stringify({ assessmentAttempts: 1, obj });
  const owner = { domainID: '5', userCode: 'ana' };
  const { waiting } = keep({ kind: 'record', owner, of: 77, text, context: {}, known: [] });
  expect(caughtUp(waiting, { communicationid: 77, raw: 95 })).toBe(waiting);
});
