/*
 * Checks how replies are gathered into messages, with one expected pair of text and refusal flag
 * for each line. The cases cover ids that come as 7 and as '7', a result word with a trailing
 * space, and a word that is only an inherited property name.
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
      ["Training Batch 'Cranes 2' Assigned Successfully for User(s) a, c.", false],
      ["Batch Seat Limit Exceeded of '8' Training Batch for User(s) b.", true],
    ],
  ],
  [
    [row('a', 7, 'ALREADYASSIGN'), row('b', 7, 'ALREADYASSIGN ')],
    [
      ["Training Batch 'Cranes 2' already assigned to User(s) a.", true],
      ["Training Batch 'Cranes 2' already assigned to User(s) b.", true],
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
  // Only batch 7 has a name here, so messages about batch 8 fall back to its id.
  const told = assignmentLines(results, new Map([['7', 'Cranes 2']]));
  expect(told.map(({ isRefusal, text }) => [text, isRefusal])).toEqual(lines);
});
