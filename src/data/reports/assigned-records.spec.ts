/*
 * Checks how chosenAssignments holds on to ticked rows while the list is replaced, and when it
 * reports that a ticked row is out of date. Plain signals play the list and the ticks.
 */
import { signal } from '@angular/core';
import { chosenAssignments } from './assigned-records';

/**
 * Each call builds a new array, and it is this new identity that counts as a newly loaded list.
 */
const rowsOf = (status: string) =>
  [1, 2].map((id) => ({ Ref_User_ID: 7, Ref_Assignment_ID: id, CourseStatus: status }));

it('keeps ticked rows as they were, except for the next list after they were changed here', () => {
  const list = signal(rowsOf('In Progress'));
  const chosen = chosenAssignments(list, signal(new Set(['1', '2'])));
  const statuses = () => chosen.rows().map(({ CourseStatus }) => CourseStatus);
  // Nobody looks between the change and the next list.
  chosen.changed(chosen.rows().slice(0, 1));
  list.set(rowsOf('Completed'));
  expect(statuses()).toEqual(['Completed', 'In Progress']);
  // The mark on row 1 was used up by the list before, so now both rows keep what they show.
  list.set(rowsOf('Failed'));
  expect(statuses()).toEqual(['Completed', 'In Progress']);
});

it('needs a new list only for rows that were changed here since the last one', () => {
  const list = signal(rowsOf('In Progress'));
  const ticked = signal(new Set<string>());
  const { changed, hasOldRows } = chosenAssignments(list, ticked);
  const isOldWith = (...ids: string[]) => {
    ticked.set(new Set(ids));
    return hasOldRows();
  };
  changed(list().slice(0, 1));
  expect([isOldWith('2'), isOldWith('1', '2')]).toEqual([false, true]);
  // This mark joins the one on row 1 instead of replacing it.
  changed(list().slice(1));
  expect([isOldWith('1'), isOldWith('2')]).toEqual([true, true]);
  list.set(rowsOf('Completed'));
  expect(isOldWith('1', '2')).toBe(false);
});
