/*
 * Walks a test client through the demo world's pages and checks what has happened around each
 * turn: the trail, the window's title, the focus and the address that shows. Other tabs are played
 * by writing to localStorage directly, so the running app isn't told of the change. client.left
 * stays empty while the app goes on with the same user, and holds the next address once another
 * one is stored.
 */
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import { tenantOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';
import { TestClient } from '#testing/test-client';

// The two addresses differ in their third part, so moduleOf tells them apart, and the unknown page
// enters no trail of its own. Coming back must show the trail again, not leave it hidden.
it('hides the trail of a module from the pages of others', async () => {
  const client = new TestClient({ user: 'learner' });
  const trail = () => client.element().querySelector('.breadcrumb1')?.textContent ?? '';
  await client.open('/b2b/elearn');
  expect(trail()).toContain('Courses');
  await client.open('/b2b/nowhere');
  expect(trail()).toBe('');
  await client.open('/b2b/elearn');
  expect(trail()).toContain('Courses');
});

it('starts anew with the next page once another tab has signed in somebody else', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  await client.open('/b2b/library');
  expect(client.left).toEqual([]);
  // Replaces the stored sign-in between two turns. The first two pages show that nothing is left
  // while the user stays the same.
  Object.assign(localStorage, signedIn(client.world, client.tenant.kind, 'manager'));
  await client.open('/b2b/elearn');
  expect(client.left).toEqual([expect.stringMatching(/elearn$/)]);
});

it('leads an administrator to the first page of the side that is in front', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/b2b/elearn');
  localStorage.setItem('mode', 'admin'); // another tab has opened the administration
  // Listeners run within dispatchEvent, so keepSide has already written the learner's side over
  // 'admin' when the next page opens.
  window.dispatchEvent(new Event('focus'));
  await client.open('/b2b/index');
  expect(location.pathname).toBe('/b2b/index');
});

// Here the user changes too, but through the app's own sign-in page, so the app must not start
// anew.
it('goes on after a sign-in of its own, whoever was signed in before', async () => {
  const client = new TestClient({ tenant: 'coaching', user: 'client' });
  await client.open('/quenby/elearn');
  await client.open('/quenby/login');
  await client.type('PIN', '4004');
  await client.click('Sign in');
  expect(location.pathname).toBe('/quenby/chat');
  expect(client.left).toEqual([]);
});

it('begins at the heading after the sign-in', async () => {
  const client = new TestClient();
  await client.open('/login');
  await client.type('Username / Email ID', 'learner');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  // The heading gets the focus when the page shows its title, which may be after the click has
  // settled, hence the poll.
  await expect.poll(() => document.activeElement?.textContent).toBe('Home');
});

it('names the window, whatever blanks the tenant has in his title', async () => {
  const world = newWorld();
  // Two blanks in the middle and one at the end: the title must come out with one and none.
  tenantOf(world, 'b2b').settings['txtProjectTitle'] = 'Harbour  Academy ';
  const client = new TestClient({ user: 'learner', world });
  await client.open('/b2b/assess');
  expect(document.title).toBe('Assessments – Harbour Academy');
});
