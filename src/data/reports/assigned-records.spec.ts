import { signal } from '@angular/core';
import { chosenAssignments } from './assigned-records';

it('keeps ticked rows as they were, except for the next list after they were changed here', () => {
  const rowsOf = (status: string) =>
    [1, 2].map((id) => ({ Ref_User_ID: 7, Ref_Assignment_ID: id, CourseStatus: status }));
  const list = signal(rowsOf('In Progress'));
  const chosen = chosenAssignments(list, signal(new Set(['1', '2'])));
  const statuses = () => chosen.rows().map(({ CourseStatus }) => CourseStatus);
  // Nobody looks between the change and the next list.
  chosen.changed(chosen.rows().slice(0, 1));
  list.set(rowsOf('Completed'));
  expect(statuses()).toEqual(['Completed', 'In Progress']);
  list.set(rowsOf('Failed'));
  expect(statuses()).toEqual(['Completed', 'In Progress']);
});
