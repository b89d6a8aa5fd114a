/*
 * Follows stored assignments through readRuleObject into rulesData, and so fixes both the reading
 * of the server's loose values and the order of the thirteen fields. A separate table covers the
 * days of a rule's validity.
 */
import {
  readRuleObject,
  rulesData,
  type StoredAssignment,
  validityText,
} from '#protocol/audiences/rules';

/**
 * The flags come as 1 and as "True", and both must read as on. The moment in 1970 stands for no
 * expiry and is written as "null", as is the one in 1900 below; a count of 0 stays "0".
 */
const stored: StoredAssignment = {
  assignmentModule_Code: 'M1',
  assignmentModule: 'COURSE',
  objectID: 101,
  catalog: 1,
  isAssignment: 'True',
  expireINDays: 30,
  expireOn: '1970-01-01T00:00:00',
  noOfAssignments: 0,
  Days: 7,
  OnDate: '2026-03-09T00:00:00',
  dueDate: '2026-12-31T18:30:15',
};
const points = { ...stored, assignmentModule_Code: 'M2', assignmentModule: 'Points', objectID: 50 };

// With an undefined filter the 7 days and the start day are held back as "null"; with "JOIN" the
// same row writes "7~03-09-2026~JOIN".
it.each([
  [[], undefined, ''],
  [
    [stored],
    undefined,
    'M1#101~false~true~30~null~0~null~null~null~false~true~null~12-31-2026 18:30:15',
  ],
  [
    [{ ...stored, expireOn: '2026-12-31T08:05:00', dueDate: '1900-01-01T00:00:00' }],
    'JOIN',
    'M1#101~false~true~30~12-31-2026 08:05:00~0~7~03-09-2026~JOIN~false~true~null~null',
  ],
  [
    [{ assignmentModule_Code: 'M1', objectID: '7' }],
    '',
    'M1#7~false~false~null~null~null~null~null~null~false~false~null~null',
  ],
])('sends back exactly what was stored: %j', (rows, filter, text) => {
  expect(rulesData(rows.map(readRuleObject), filter)).toBe(text);
});

it('gathers the objects of a module, and keeps points out of the catalogue', () => {
  // Points stand between the two courses on purpose: 102 must still join 101 under M1, whose place
  // comes from its first object.
  const text = rulesData([stored, points, { ...stored, objectID: 102 }].map(readRuleObject), '');
  const parts = text.split('|').map((part) => part.split(/[#,]/));
  expect(parts.map(([code, ...own]) => [code, ...own.map((one) => one.split('~')[0])])).toEqual([
    ['M1', '101', '102'],
    ['M2', '50'],
  ]);
  expect(parts[1]?.[1]).toMatch(/^50~false~false~/);
});

// Orders "2" and "3" have their own forms; other values, "" among them, fall back to
// month-day-year with hyphens.
it.each([
  ['2026-03-09', '1', '03-09-2026'],
  ['2026-03-09', '', '03-09-2026'],
  ['2026-03-09', '2', '2026/03/09'],
  ['2026-03-09', '3', '03/09/2026'],
  ['', '1', null],
])('saves the validity %s in the order %s as %s', (day, order, text) => {
  expect(validityText(day, order)).toBe(text);
});
