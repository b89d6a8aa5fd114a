/*
 * Checks the messages that `assignmentLines` makes of an assignment's results, and which of them
 * count as refusals. Successes of one batch share a line, even if its id is 7 in one row and '7'
 * in another. A trailing space doesn't hide a known response, and an unknown one yields no line;
 * 'toString' is tried because every ordinary object inherits that name.
 */
import { assignmentLines } from './assignment-results';

const row = (UserCode: string, TrainingBatchID: number | string, Response: string) => ({
  UserCode,
  TrainingBatchID,
  Response,
});

it.each([
  [
    [
      row('a', 7, 'TRAININGASSIGNMENT'),
      row('b', 8, 'SEATEXCEEDED'),
      row('c', '7', 'TRAININGASSIGNMENT'),
    ],
    [
      ["Training Batch '7' Assigned Successfully for User(s) a, c.", false],
      ["Batch Seat Limit Exceeded of '8' Training Batch for User(s) b.", true],
    ],
  ],
  [
    [row('a', 7, 'ALREADYASSIGN'), row('b', 7, 'ALREADYASSIGN ')],
    [
      ["Training Batch '7' already assigned to User(s) a.", true],
      ["Training Batch '7' already assigned to User(s) b.", true],
    ],
  ],
  [
    [row('a', 7, 'DATAISNOTEXISTS'), row('a', 8, 'DATAISNOTEXISTS'), row('a', 9, 'toString')],
    [
      ['This Training Batch Or User Is Not Found.', true],
      ['This Training Batch Or User Is Not Found.', true],
    ],
  ],
])('tells of %j', (results, lines) => {
  expect(assignmentLines(results).map(({ isRefusal, text }) => [text, isRefusal])).toEqual(lines);
});
