import { statusIcon, rowsOf } from './recent-items';

it.each([
  ['In Progress', 'learner', 'inprogress'],
  ['Failed', 'portal', 'inprogress'],
  ['Equivalent Completed', 'learner', 'completed'],
  ['Equivalent Completed', 'portal', undefined],
  ['Passed', 'portal', 'completed'],
  ['Not Started', 'learner', 'notStarted'],
  ['Open', 'learner', undefined],
] as const)('marks "%s" in the %s frame by %s', (status, form, icon) => {
  const address = icon ? `./assets/5/media/img/${icon}.svg` : '';
  expect(statusIcon(status, '5', form)).toBe(address);
});

it.each([
  [null, 0],
  [[''], 0],
  [[{ RecentAssigned: [{}, {}] }], 2],
  [[{}, {}, {}], 3],
])('finds the rows in %j', (reply, count) => {
  expect(rowsOf(reply)).toHaveLength(count);
});
