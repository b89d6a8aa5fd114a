/*
 * Drives the whole app through TestClient and checks where an address ends and what then stands on
 * the page. The cases cover unknown addresses, administration pages opened without their menu
 * entry, and how the router keeps or rebuilds pages. Each test makes its own client, so the user,
 * tenant and device given there hold for that test only.
 */
import { Router } from '@angular/router';
import { CommonService } from '#core/common.service';
import { BrowserDevice } from '#core/device/browser-device';
import { AuthGuard } from '#core/guards';
import { NavigationService } from '#core/navigation.service';
import { PageExit } from '#core/page-address';
import { TestClient } from '#testing/test-client';
import { NotFoundComponent } from './not-found/not-found.component';

/**
 * Decoded, so that expectations can be written in plain characters; the query counts, a fragment
 * doesn't.
 */
function address(): string {
  return decodeURIComponent(location.pathname + location.search);
}

describe('an address without a page', () => {
  // Each row gives the tenant, the address opened and the address expected. An unknown first word
  // is taken for a partner only at the B2C tenant, and there only if it is neither one of the
  // app's own entries nor a name that no partner has.
  it.each([
    ['b2c', '/northline', '/b2cthirdpartylogin/northline'],
    ['b2c', '/Nobody%27s%20bank/x', '/b2c/b2cnotfound'],
    ['b2c', '/mailconfirmation', '/mailconfirmation'], // ours, though no page has it yet
    ['b2b', '/northline', '/northline'],
    ['b2c', '/homestead', '/b2c/b2cnotfound'], // begins like an entry of ours
    ['b2b', '/sso', '/sso'], // an entry that has lost its id
  ] as const)('may name a partner of a %s tenant: %s leads to %s', async (tenant, from, to) => {
    const client = new TestClient({ tenant });
    await client.open(from);
    await client.settle();
    expect(address()).toBe(to);
    // The expected address also chooses the expected text: only '/b2cthirdpartylogin/northline'
    // contains 'login', so the other five rows must show the message.
    expect(client.text()).toContain(to.includes('login') ? 'Sign in' : 'This page does not exist');
  });

  it('keeps header and menu for whoever is signed in', async () => {
    const client = new TestClient({ user: 'learner' });
    await client.open('/nosuchpage');
    expect(address()).toBe('/nosuchpage');
    // The menu's words must come before the message, which shows that the frame is still around
    // it.
    expect(client.text()).toMatch(/Learning paths.*This page does not exist/);
  });

  it('offers the way home', async () => {
    const client = new TestClient({ user: 'learner' });
    await client.open('/b2b/nosuchpage');
    await client.click('Go to the home page');
    expect(address()).toBe('/b2b/index');
  });

  // The second address already ends in index; sending it home again would be a circle, so it stays
  // where it is.
  it.each([
    ['/b2b/nosuchpage', '/b2b/index'],
    ['/b2b/nosuchpage/index', '/b2b/nosuchpage/index'], // nor does the way home go in circles
  ])('leads a phone home, if there is one: %s to %s', async (from, to) => {
    const client = new TestClient({ user: 'learner', device: new BrowserDevice('android') });
    await client.open(from);
    expect(address()).toBe(to);
  });
});

it('sends partners to the older pages where a client still uses them', async () => {
  const client = new TestClient();
  // Replaced before the first open, since the navigation itself decides whether the partner leaves
  // for the older page.
  client.get(PageExit).isHost = () => true;
  await client.open('/northline');
  expect(client.left).toEqual(['/thirdpartylogin.aspx?usergroup=northline']);
});

describe('an administration page without its menu entry', () => {
  it('opens below the entry that leads to it, and stays below the one that one is in', async () => {
    const client = new TestClient({ user: 'admin' });
    await client.open('/authority/list?x=1');
    // The pattern takes an ID from 100 to 199, so the test doesn't depend on which entry it is,
    // and the query has to survive the move.
    expect(address()).toMatch(/^\/admin\/subpagelist\/1\d\d\/authority\/list\?x=1$/);
    await client.open('/admin/reports/learningpath/lpsummary');
    expect(address()).toMatch(/^\/admin\/subpagelist\/1\d\d\/reports\/learningpath\/lpsummary$/);
    // Folder 7 lies outside the range above, so staying in it can't be confused with being sent to
    // the entry's usual place.
    await client.open('/admin/subpagelist/7/authority/list');
    await client.open('/admin/authority/list');
    expect(address()).toBe('/admin/subpagelist/7/authority/list');
  });
});

describe('navigation', () => {
  it('begins at the only module of a tenant that has one', async () => {
    const client = new TestClient({ user: 'learner', tenant: 'single' });
    await client.open('/b2b/clearhistory');
    // The call asks to leave the address alone, yet the address must still move on to the single
    // module.
    await client.get(NavigationService).navigate(['index'], {}, { skipLocationChange: true });
    expect(address()).toContain('/b2b/elearn');
  });

  it('stays on the page when the back button follows the trail', async () => {
    const client = new TestClient({ user: 'learner' });
    await client.open('/b2b/index');
    client.get(CommonService).setBackClicked(true);
    const guard = client.get(AuthGuard);
    // The first call refuses and uses up the mark of the back click; the second must allow
    // leaving, or the page could never be left.
    expect([guard.canDeactivate(), guard.canDeactivate()]).toEqual([false, true]);
  });

  it('builds a new page for a new parameter, and keeps the ones above it', async () => {
    const client = new TestClient({ user: 'learner' });
    await client.open('/b2b/elearn/courses/a');
    // Finds the outer page first and the inner one second; the comparisons below are by identity,
    // so an equal but rebuilt element counts as new.
    const pages = () =>
      ['app-elearntopic', 'app-elearncourses'].map((page) => client.element().querySelector(page));
    const [topics, courses] = pages();
    await client.open('/b2b/elearn/courses/b');
    expect(pages()[0]).toBe(topics);
    expect(pages()[1]).not.toBe(courses);
    // Without this, the check above would also pass if no course page had been there in the first
    // place.
    expect(courses).not.toBeNull();
  });

  it('keeps a page for its return where the route says so', async () => {
    const client = new TestClient();
    const loadComponent = () => Promise.resolve(NotFoundComponent);
    // Put in front because the router takes the first route that matches; reuseRoute is what makes
    // the strategy detach the page instead of destroying it.
    client.get(Router).config.unshift({ path: 'kept', data: { reuseRoute: true }, loadComponent });
    await client.open('/kept');
    const page = client.element().querySelector('app-not-found');
    await client.open('/login');
    // The element is out of the document but still held; if the same object is connected again
    // below, the page was kept and not built anew.
    expect(page?.isConnected).toBe(false);
    await client.open('/kept');
    expect(page?.isConnected).toBe(true);
  });

  it('ends at the administration’s own page when a page of it cannot be loaded', async () => {
    const client = new TestClient({ user: 'admin' });
    // Rejects as an import() does when its file can't be fetched, so the navigation fails while
    // loading and not for want of a route.
    const loadComponent = () => Promise.reject(new Error('The code is gone'));
    client.get(Router).config.unshift({ path: 'admin/broken', loadComponent });
    await client.open('/admin');
    await client.get(NavigationService).navigate(['admin', 'broken']);
    expect(address()).toBe('/admin/error');
  });
});
