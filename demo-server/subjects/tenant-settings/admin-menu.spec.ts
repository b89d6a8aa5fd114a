/*
 * Checks that the administrators' menu follows the caller's rights, and that requests beyond them
 * are refused. Both tests send signed calls to a new world with a small menu.
 */
import { authoritiesOf, menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import { newWorld } from '#demo-server/new-world';
import { type AdminMenuRow, common } from '#protocol/tenant-settings/paths';
import { rightsManagement } from '#protocol/users/paths';
import { signedCalls, tenantOf } from '#testing/signed-calls';
import { giveSmallMenu } from '#testing/small-menu';

const { AuthorityManagement, ...menu } = rightsManagement;

/**
 * Each call makes its own world, so what one test changes can't reach another. The function names
 * asks the server each time and so sees changes made in between.
 */
function askAs(user: string) {
  const world = newWorld();
  const tenant = tenantOf(world, 'b2b');
  giveSmallMenu(tenant);
  const ask = signedCalls(world, 'b2b', user);
  const names = () =>
    (ask('GET', common.adminModule).body as AdminMenuRow[]).map(({ Name }) => Name);
  return { tenant, ask, names };
}

it('lists active entries that one may view, with the folders above them', () => {
  const { tenant, names } = askAs('viewer');
  const profile = authoritiesOf(tenant).find(({ authorityName }) => authorityName === 'Auditors');
  const view = (menuStructureID: number) => ({
    menuStructureID,
    allowView: true,
    allowEdit: false,
    allowDelete: false,
  });
  // Only two entries get a right. The other two names in the expected list are there as folders
  // above them.
  Object.assign(profile ?? {}, { menuStructure: [view(700), view(100)] });
  expect(names()).toEqual(['Tenant', 'Home page', 'Banners', 'Users']);

  const home = menuOf(tenant).find(({ MenuStructureID }) => MenuStructureID === 7);
  // An inactive folder takes all below it out of the menu, and a folder above it that is left
  // empty goes as well.
  if (home) home.ActiveFlag = false;
  expect(names()).toEqual(['Users']);
});

// The POSTs carry an empty record and still expect 403, so the right has to be settled before the
// record is looked at.
it.each([
  ['viewer', 'POST', menu.MenuStructureOperation, 403],
  ['viewer', 'POST', menu.ManageMenuStructure, 403],
  ['viewer', 'POST', menu.DomainModuleAssignment, 403],
  ['viewer', 'POST', AuthorityManagement.AuthorityList, 403],
  ['viewer', 'POST', 'v1/User/SaveFile?ModuleName=menustructure', 403],
  ['viewer', 'GET', `${AuthorityManagement.AuthorityList}?DomainID=20187`, 200],
])('answers %s to %s %s with %i', (user, method, path, status) => {
  expect(askAs(user).ask(method, path, {}).status).toBe(status);
});
