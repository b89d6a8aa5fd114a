/*
 * Checks the readers of the invitation sheet and the attendance sheet by feeding them cells and
 * comparing the faults they report. Each table row pairs the cells with the texts expected, in
 * order; an empty list means that the sheet is accepted. Rows in the messages count from 1,
 * starting at the first row of data.
 */
import { invitationsIn } from './assignment-sheet';
import { attendanceIn } from './attendance-sheet';

it.each([
  [
    [
      ['a', ' yes '],
      ['b', 'No'],
    ],
    [],
  ],
  [
    [
      ['', ''],
      ['a', 'maybe'],
    ],
    [
      'User_Code column is missing or value is empty at row no 1.',
      'Auto accept column is missing or value is empty at row no 1.',
      "Auto accept should be 'YES' or 'NO' at row no 2.",
    ],
  ],
  [
    [
      ['a', 'YES'],
      ['b', 'NO'],
      ['a', 'NO'],
    ],
    ["User 'a' is duplicate in sheet."],
  ],
  [[['a,b', 'NO']], ["'a,b' is not a valid user code at row no 1."]],
])('finds in the invitations %j: %j', (cells, faults) => {
  const found = invitationsIn(
    cells.map(([code = '', answer = '']) => ({ User_Code: code, 'Auto Accept': answer })),
  );
  // Drops empty entries, so that just the texts are compared.
  expect(found.faults.filter(Boolean)).toEqual(faults);
});

const head = ['Batch_ID', 'UserCode', 'Note', 'Session1', 'Session2', 'Session3'];
/**
 * The second row of the sheet names the sessions. Session3 has no name here, so the empty mark
 * below it in the first case is no fault.
 */
const sessions = ['', '', '', 'Monday', 'Tuesday', ''];

it.each([
  [[['B-7', 'a', '', 'p', ' A', '']], []],
  [
    [
      ['B-8', 'a', '', 'P', '', ''],
      ['', '', '', 'x', 'P', ''],
    ],
    [
      'Batch_ID is wrong at row no 1.',
      'Session2 column is missing or value is empty at row no 1.',
      'Batch_ID column is missing or value is empty at row no 2.',
      'UserCode column is missing or value is empty at row no 2.',
      "Session1 column value should be 'A' or 'P' at row no 2.",
    ],
  ],
  [
    [
      ['B-7', 'a', '', 'P', 'P'],
      ['B-7', 'b', '', 'P', 'P'],
      ['B-7', 'a', '', 'P', 'P'],
    ],
    [1, 3].map((row) => `User 'a' is duplicate in sheet at row no ${row}.`),
  ],
])('finds in the attendance %j: %j', (rows, faults) => {
  expect(attendanceIn([head, sessions, ...rows], 'B-7').faults.filter(Boolean)).toEqual(faults);
});

it('passes no attendance without sessions, and sends marks as they were written', () => {
  // Two columns are left, without a session, yet the fault names Session1.
  const bare = attendanceIn([head.slice(0, 2), ['', 'x'], ['B-7', 'a']], 'B-7');
  expect(bare.faults.filter(Boolean)).toEqual([
    'Session1 column is missing or value is empty at row no 1.',
  ]);
  const { records } = attendanceIn([head, sessions, ['B-7', 'a', '', 'p', 'A', '']], 'B-7');
  // A Latin "p" stays in lower case, and the nameless Session3 adds nothing to the marks.
  expect(records).toEqual([{ code: 'a', row: 1, attendance: 'p,A' }]);
});

// Cyrillic and Greek letters that look like P and A, in either case, come out as capital Latin
// ones.
it.each([
  ['Russian', '\u0440', '\u0410'],
  ['Greek', '\u03a1', '\u03b1'],
])('takes the marks of a %s keyboard for their Latin twins', (_, present, absent) => {
  const { faults, records } = attendanceIn(
    [head, sessions, ['B-7', 'a', '', present, absent]],
    'B-7',
  );
  expect(faults.filter(Boolean)).toEqual([]);
  expect(records[0]?.attendance).toBe('P,A');
});
