/*
 * Tests how cells become answers and faults, and how the server's refusals are worded, without a
 * page or a server. The tests share two header rows, in which C1 has two questions and C2 has one.
 * Empty faults are filtered out first, since the list also has entries for what is right.
 */
import { feedbackIn, rejectedFaults } from './feedback-sheet';

const titles = ['User Code', 'Name', 'C1', '', 'C2'];
const questions = ['', '', 'Q1', 'Q2', 'Q1'];

it.each([
  ['4', '', '5', 'C1_Q1|4~#C1_Q2|NA~#C2_Q1|5'],
  ['', '3', '', 'C1_Q1|NA~#C1_Q2|3~#C2_Q1|NA'],
])('leaves each answer in its column: "%s", "%s", "%s"', (one, two, three, answers) => {
  const { faults, records } = feedbackIn({
    cells: [titles, questions, ['learner', 'Ana', one, two, three]],
  });
  expect(faults.filter(Boolean)).toEqual([]);
  expect(records).toEqual([{ code: 'learner', row: 1, answers }]);
});

// The user 'a' stands in rows 1 and 4 but is named once; rows are counted from 1 below the
// headers.
it.each([
  [
    ['a', '', 'b', 'a'],
    [
      "User 'a' is duplicate in sheet.",
      'User_Code column is missing or value is empty at row no 2.',
    ],
  ],
  [['a,b'], ["'a,b' is not a valid user code at row no 1."]],
])('finds what is wrong with the users %j', (codes, faults) => {
  const users = codes.map((code) => [code, '', '1', '1', '1']);
  expect(feedbackIn({ cells: [titles, questions, ...users] }).faults.filter(Boolean)).toEqual(
    faults,
  );
});

// Answer columns are counted from C1 on. Without that title there are none, so even the 3 below C2
// is read as NA.
it('knows no answers without the first category, and no user without his column', () => {
  const other = titles.map((title) => title.replace('C1', 'K1').replace('User Code', 'Code'));
  const { faults, records } = feedbackIn({ cells: [other, questions, ['a', '', '1', '2', '3']] });
  expect(records[0]?.answers).toBe('K1_Q1|NA~#K1_Q2|NA~#C2_Q1|NA');
  expect(faults[0]).toContain('User_Code column is missing');
  expect(feedbackIn({ cells: [titles, questions] }).records).toEqual([]);
});

it('lets no answer pass for two, and names the row of each that the server refuses', () => {
  const fault = (row: number, question: string) =>
    `At row number ${row}, the feedback is invalid for Question ${question} of Category C1. Refer Legend sheet for correct Feedback Ratings.`;
  // Joined with the others, this text would look like an answer to C2_Q1 as well.
  const { faults } = feedbackIn({
    cells: [titles, questions, ['a', '', '1~#C2_Q1|5', '1', '1']],
  });
  expect(faults.filter(Boolean)).toEqual([fault(1, 'Q1')]);
  const users = [
    { code: 'b', row: 4, answers: 'C1_Q1|NA~#C1_Q2|9' },
    { code: 'c', row: 5, answers: 'C1_Q1|NA~#C1_Q2|NA' },
  ];
  // User b has given one answer and c none, so the help appears only when c is among the refused.
  const rejected = [
    { UserCode: 'b', FeedbackAndRating: 'C1_Q2|9' },
    { UserCode: 'c', FeedbackAndRating: 'C1_Q1|NA' },
  ];
  expect(rejectedFaults(rejected.slice(0, 1), users, 'Help')).toEqual([fault(4, 'Q2')]);
  expect(rejectedFaults(rejected, users, 'Help')).toEqual([
    fault(4, 'Q2'),
    `${fault(5, 'Q1')}\nHelp`,
  ]);
});
