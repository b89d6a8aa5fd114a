/*
 * Checks the pipes that sort assessments and pick them by status, including an unknown order and
 * missing input, which give an empty list.
 */
import { expect, it } from 'vitest';
import { AssessmentStatusFilterPipe, SortAssessmentByPipe } from './assessment-pipes';

/**
 * The times are a string, a number and none at all. Compared as text, 10 would come before '9'; as
 * numbers they follow each other, and the missing one goes first.
 */
const rows = [
  { name: 'knots', assessmentCompletionTime: '9', Status: 'Passed' },
  { name: 'Cranes', assessmentCompletionTime: 10, Status: 'Failed' },
  { name: 'Loads', Status: 'Not Started' },
];
const names = (list: readonly { readonly name: string }[]) => list.map(({ name }) => name);

it.each([
  ['', ['knots', 'Cranes', 'Loads']],
  ['assessmentname', ['Cranes', 'knots', 'Loads']],
  ['assessmentcompletion', ['Loads', 'knots', 'Cranes']],
  ['date', []],
])('sorts by "%s", and leaves the list itself alone', (key, order) => {
  expect(names(new SortAssessmentByPipe().transform(rows, key))).toEqual(order);
  expect(rows[0]?.name).toBe('knots');
});

it.each([
  [rows, ['Passed', 'Failed'], ['knots', 'Cranes']],
  [rows, [], []],
  [rows, undefined, []],
  [null, ['Passed'], []],
])('finds the rows of %j with one of the statuses %j', (list, statuses, found) => {
  expect(names(new AssessmentStatusFilterPipe().transform(list, statuses))).toEqual(found);
});
