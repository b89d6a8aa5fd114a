/*
 * Checks the texts for an assignment's results in a table, where each case pairs the reply words
 * with the messages they must give, in order. A word in lower case counts as unknown and ends in
 * the same text as an empty reply.
 */
import { assignmentMessages } from './assignment-messages';

/**
 * The map of names below knows 7 but not 8, so the texts read 'Knots, 8': an id without a name
 * stands for itself.
 */
const row = (Response: string, UserCode = 'ann') => ({ Response, UserCode, assessmentIds: '7,8' });
const others = 'Training Batch Assigned Successfully To Other Users.';
const unknown = 'This Training Batch Or User Is Not Found.';

it.each([
  [['TRAININGASSIGNMENT', 'TRAININGASSIGNMENT'], ['Training Batch Assigned Successfully.']],
  [
    ['TRAININGASSIGNMENT', 'ALREADYASSIGN', 'TRAININGASSIGNMENT'],
    [others, "Training 'Knots, 8' already assigned to 'ann'."],
  ],
  [['STATUSUPDATED'], ["User Status of 'ann' Updated Successfully for 'Knots, 8'."]],
  [
    ['DATAISNOTEXISTS', 'DATAISNOTEXISTS'],
    [unknown, unknown],
  ],
  [['trainingassignment'], ['ASSESSNOTASSIGNED']],
  [[], ['ASSESSNOTASSIGNED']],
])('reads %j', (words, texts) => {
  const lines = assignmentMessages(
    words.map((word) => row(word)),
    new Map([['7', 'Knots']]),
  );
  expect(lines.map(({ text }) => text)).toEqual(texts);
});
