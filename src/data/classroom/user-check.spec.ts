import { checkList, codeFaults, userFaults } from './user-check';

const missing = (row: number) => `missing ${row}`;

it.each([
  [
    ['a', 'b'],
    ['', ''],
  ],
  [
    ['a', '', 'a', 'A', 'a'],
    ["User 'a' is duplicate in sheet.", 'missing 2', undefined, '', undefined],
  ],
])('judges the codes %j of a sheet', (codes, faults) => {
  expect(codeFaults(codes, missing)).toEqual(faults);
});

it('tells a duplicate on each row where that is wanted', () => {
  const told = (row: number) => `User 'a' is duplicate in sheet at row no ${row}.`;
  expect(codeFaults(['a', 'b', 'a'], missing, true)).toEqual([told(1), '', told(3)]);
});

it('says what the server has against users, in the words of each page', () => {
  expect(
    checkList([
      { code: 'a', row: 1 },
      { code: 'b', row: 3 },
    ]),
  ).toBe('a|1,b|3');
  const rows = [
    { User_Code: 'a|1', Response: 'USERNOTEXISTS' },
    { User_Code: 'b|3', Response: 'USERISTRAINER', BatchID: 7 },
    { User_Code: 'c|4', Response: 'USERDEACTIVATE' },
    { User_Code: 'd|5', Response: 'OTHER' },
    { User_Code: 'e', Response: 'USERNOTEXISTS' },
  ];
  const names = new Map([['7', 'Cranes 2']]);
  expect(userFaults(rows, 'sheet', names)).toEqual([
    "'a' is not a valid user code at row no 1.",
    "'b' is a trainer of 'Cranes 2' Training Batch at row no 3.",
    "'c' user is incative at row no 4.",
  ]);
  expect(userFaults(rows, 'trainers', names)).toHaveLength(2);
  expect(userFaults(rows, 'selection', names)).toEqual([
    "'a' is not a valid user code.",
    "'b' is a trainer of 'Cranes 2' Training Batch.",
    "'c' user is Inactive.",
  ]);
});
