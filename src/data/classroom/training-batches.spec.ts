/*
 * Checks how session rows are grouped into batches, and how the answers of manager and learner
 * become a dot's class and a progress with its text.
 */
import { answerOf, bulletCSS, groupBatches } from './training-batches';

it('gathers the sessions of a batch, wherever they stand', () => {
  // Each name is the row's index, so the expected lists show which rows were gathered: batch 7
  // stands at 0, 2 and 3.
  const rows = [7, 9, 7, 7].map((BatchID, i) => ({ BatchID, TrainingName: `${i}` }));
  const batches = groupBatches(rows).map(({ session }) => session.map((one) => one.TrainingName));
  expect(batches).toEqual([['0', '2', '3'], ['1']]);
});

it.each([
  ['Accepted', 'ACCEPTED', 'traning_accept_bullet', 'done', 'ACCEPTED'],
  ['Accepted', 'Pending', 'traning_rejected_bullet', 'open', 'No Response'],
  ['', 'accepted', 'traning_rejected_bullet', 'begun', 'MANAGER_TO_ANSWER'],
  ['Rejected', 'Accepted', 'traning_rejected_bullet', 'missed', 'DECLINED_BY_MANAGER'],
  ['Rejected', 'Rejected', 'traning_cancel_bullet', 'missed', 'DECLINED'],
  ['Accepted', 'Cancelled', 'traning_rejected_bullet', 'missed', 'YOU_CANT_COME'],
  ['', undefined, 'traning_cancel_bullet', 'open', 'No Response'],
])('marks "%s" of the manager and "%s" of the learner', (manager, user, bullet, progress, text) => {
  // The manager comes first. One acceptance gives the same dot whoever gave it, while `answerOf`
  // tells the two apart.
  expect(bulletCSS(manager, user)).toBe(bullet);
  expect(answerOf({ ManagerStatus: manager, UserStatus: user })).toEqual({ progress, text });
});
