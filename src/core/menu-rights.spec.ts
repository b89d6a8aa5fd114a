/*
 * Checks that rows of rights fold into one, first on foldRoles alone and then on pages opened by a
 * user who may only view.
 */
import { TestClient } from '#testing/test-client';
import { foldRoles } from './menu-rights';

const row = (allowEdit: number, allowView: number, allowDelete: number) => ({
  menuStructureID: '7',
  allowEdit,
  allowView,
  allowDelete,
});

// In the first case edit comes from the second row and brings view with it, while delete comes
// from the first; delete alone leaves view false.
it.each([
  [
    [row(0, 0, 1), row(1, 0, 0)],
    [true, true, true],
  ],
  [[row(0, 1, 0)], [false, true, false]],
  [[row(0, 0, 1)], [false, false, true]],
])('folds %j into edit, view and delete %j', (rows, [allowEdit, allowView, allowDelete]) => {
  expect(foldRoles(rows)).toEqual([{ menuStructureID: 7, allowEdit, allowView, allowDelete }]);
});

it('gives no rights to whom no row names', () => {
  expect(foldRoles([])).toEqual([]);
});

it.each([
  'communication/triggeraudience',
  'coursetopics',
  'tenant/domainmodules',
  'tenant/moduletypes',
])('%s tells whoever may only view', async (address) => {
  const client = new TestClient({ user: 'viewer' });
  await client.openEntry(address);
  expect(client.text()).toContain('may view this, but not change it');
});
