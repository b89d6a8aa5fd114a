/*
 * Checks how `rowFigures` turns rows of unknown members into labels and series, with a small table
 * in place of the real texts.
 */
import { rowFigures } from './row-figures';

const titles: Readonly<Record<string, string>> = { 'Report-Score': 'Marks' };
/**
 * Gives back an unknown key unchanged, which is how `columnTitle` notices that there is no text
 * and falls back to the name.
 */
const say = (key: string) => titles[key] ?? key;

// In the first case the missing score counts as 0, and `Region` is no label because `CourseName`
// comes first. In the third, "Pass" and "Passed" are read as one state, hence 2.
it.each([
  [
    'texts as labels and numbers as figures, without ids, flags and what is empty',
    [
      { TableFlag: 'C1', RefCourseId: 7, CourseName: 'Knots', Score: '40', Tries: 2, Note: '' },
      {
        TableFlag: 'C1',
        RefCourseId: 8,
        CourseName: 'Ropes',
        Score: null,
        Tries: 1,
        Region: 'North',
      },
    ],
    false,
    { labels: ['Knots', 'Ropes'], series: { Marks: [40, 0], Tries: [2, 1] } },
  ],
  [
    'a single row of counts',
    [{ Ref_UserId: 4, Completed: 3, NotStarted: '1' }],
    false,
    { labels: ['Completed', 'Not started'], series: { '': [3, 1] } },
  ],
  [
    'rows without numbers by their status',
    [
      { Path: 'A', Status: 'Completed' },
      { Path: 'B', Status: 'Pass' },
      { Path: 'C', Status: 'Passed' },
    ],
    false,
    { labels: ['COMPLETED', 'PASS'], series: { Status: [1, 2] } },
  ],
  [
    'a status that comes first as the label',
    [
      { name: 'Completed', value: 4 },
      { name: 'Not Started', value: 1 },
    ],
    true,
    { labels: ['Completed', 'Not Started'], series: { Value: [4, 1] } },
  ],
  [
    'states where they are asked for',
    [
      { Course: 'A', Status: 'Fail', Score: 20 },
      { Course: 'B', Status: '', Score: 0 },
    ],
    true,
    { labels: ['FAIL'], series: { Status: [1] } },
  ],
  ['nothing of no rows', [], false, { labels: [], series: {} }],
])('reads %s', (_, rows, countsStates, expected) => {
  // The colours that counted states also bring are not compared.
  const { labels, series } = rowFigures(rows, say, countsStates);
  const named = Object.fromEntries(series.map(({ name, values }) => [name, values]));
  expect({ labels, series: named }).toEqual(expected);
});
