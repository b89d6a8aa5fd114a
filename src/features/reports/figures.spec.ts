/*
 * Checks that readFigures turns rows of various shapes into labels, figures and nested rows, and
 * that figureName puts a known text before words made from the name.
 */
import { figureName, readFigures } from './figures';

it('takes the first text as a name, numbers as figures, and leaves out what computers read', () => {
  const row = {
    Ref_CourseID: 7,
    domainId: '7',
    TableFlag: '1',
    isActive: 1,
    Paid: true,
    Remark: null,
    CourseName: 'Safe loads',
    Language: 'English',
    Assigned: 12,
    paid: '3',
    Passed: '62.5 %',
    Months: [{ Month: 'May', Count: 0 }, {}],
    Score: { Best: 90 },
  };
  // The texts "3" and "62.5 %" count as well. domainId is left out for its name, though its value
  // is a number, and Paid because it is a boolean.
  const figures = [
    { name: 'Assigned', value: 12 },
    { name: 'paid', value: 3 },
    { name: 'Passed', value: 62.5 },
  ];
  // The empty object beside May has neither figures nor rows below it, so it goes.
  const below = [
    { label: 'May', figures: [{ name: 'Count', value: 0 }], below: [] },
    { label: 'Score', figures: [{ name: 'Best', value: 90 }], below: [] },
  ];
  expect(readFigures([row, { CourseName: 'Empty' }])).toEqual([
    { label: 'Safe loads', figures, below },
  ]);
});

it.each([undefined, null, '', 'None', [], {}, [null]])('finds no figures in %j', (reply) => {
  expect(readFigures(reply)).toEqual([]);
});

it.each([
  ['TotalUsers', 'Total users'],
  ['course_count', 'Course count'],
  ['LMSCourses', 'LMSCourses'],
  ['Score', 'Result'],
])('calls "%s" "%s"', (name, expected) => {
  expect(figureName(name, (key) => (key === 'Report-Score' ? 'Result' : key))).toBe(expected);
});
