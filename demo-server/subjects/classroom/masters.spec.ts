/*
 * Checks that `store` doesn't hand out an id again, even if the deleted row was the newest one.
 */
import { store } from '#demo-server/subjects/classroom/masters';

it('never gives a new row the id of a deleted one', () => {
  const rows = [{ id: 1 }, { id: 2 }];
  const deleted = rows.splice(1).map(({ id }) => id);
  store(rows, { id: 0 });
  deleted.push(...rows.splice(1).map(({ id }) => id));
  store(rows, { id: 0 });
  expect(deleted).not.toContain(rows[1]?.id);
  expect(rows).toHaveLength(2);
});
