/*
 * Tests the home page as a whole: each test opens an address with a `TestClient` against a
 * simulated server and then looks at the document, the address or the requests that were sent.
 * Failures are pushed into the world's `faults`, before opening if the first load should fail, and
 * afterwards if just a later one should. Many tests store `SplashShowed` beforehand, since the
 * splash dialog would otherwise come first; the page checks merely that the key exists, so the
 * value `x` will do.
 */
import { outsideOf } from '#demo-server/outside/memory';
import { calendarsOf } from '#demo-server/subjects/classroom/trainings';
import { newWorld } from '#demo-server/new-world';
import type { World } from '#demo-server/world';
import { elearn } from '#protocol/courses/paths';
import { assessWidgets, courseWidgets, learningpathWidgets } from '#protocol/home/paths';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * Gives the classes of each box without the common one: `box a b` becomes `a b`. The order is that
 * of the document, so the tests can check it, too.
 */
const classes = () =>
  [...document.querySelectorAll('.boxes > .box')].map((box) =>
    box.className.replace(/ ?box ?/, ' ').trim(),
  );
/**
 * Undefined when no dialog is open, which the tests use to check that nothing is left on the
 * screen.
 */
const shown = () => document.querySelector('dialog[open]')?.textContent;

/**
 * Overwrites single settings of the first tenant and keeps his others. It has to happen before the
 * client opens a page, since the boxes are read once when the home page is created.
 */
function worldWith(settings: Record<string, string | readonly string[]>): World {
  const world = newWorld();
  Object.assign(world.tenants[0]?.settings ?? {}, settings);
  return world;
}

it('shows the boxes that the tenant ticks, as wide as he sets them', async () => {
  // The panels are compared with regard to case, so `calender` doesn't tick the box whose value is
  // `Calender`, and two boxes remain.
  const world = worldWith({ chkPanels: ['Ranking', 'calender', 'Banner'], rbtBanner: '40' });
  await new TestClient({ user: 'learner', world }).open('/b2b/index');
  // The width 40 was set above, while the ranking's 33 was not. It also shows that the learner has
  // the classroom module, as the ranking would otherwise get 100.
  expect(classes()).toEqual([
    'banner_calander_top rbtBanner_40',
    'performane_rankers_tab rbtRanking_33',
  ]);
});

it('shows the banners to whom a link has signed in', async () => {
  const world = newWorld();
  // The client below is given no user, so the sign-in has to come from this link.
  outsideOf(world).signOnIds.set('once', 2018401);
  const client = new TestClient({ world });
  await client.open('/sso/once');
  await client.settle();
  expect(document.querySelector('.banner')?.textContent).toBe('Safe under the crane');
});

it('asks each splash page once, and then for the feedback that waits', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/index');
  // A click right after another has no effect, as the double click below shows. This real pause
  // lets the next click count.
  const hasComeToRest = () => new Promise((resolve) => setTimeout(resolve, 600));
  expect(shown()).toContain('Helmets on the quay');
  // Looking ahead to the second slide and back must not count as an answer, which the list of
  // requests at the end confirms.
  document.querySelector<HTMLElement>('dialog [aria-label="Show slide 2"]')?.click();
  await client.settle();
  expect(shown()).toContain('New walkways');
  document.querySelector<HTMLElement>('dialog [aria-label="Show slide 1"]')?.click();
  await client.click('I agree');
  await client.click('I agree'); // with the line before, a double click
  expect(shown()).toContain('New walkways');
  await hasComeToRest();
  await client.click('Cancel');
  await hasComeToRest();
  await client.click('I agree');
  expect(shown()).toContain('Feedback to give');

  await client.click('Close');

  // Four clicks on the buttons give three requests: the second click of the double click sent
  // none, whereas `Cancel` did. Taking the last character of the address works as long as the
  // numbers of the pages have one digit.
  const answers = client.requests.filter(({ url }) => url.includes('SplashID'));
  expect(answers.map(({ url }) => url.slice(-1))).toEqual(['1', '2', '3']);
  expect(localStorage.getItem('isFeedbackShown')).toBe('true');
  expect(shown()).toBeUndefined();
});

it('lets nobody agree before a video has been seen', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'external' });
  await client.open('/b2b/index');
  expect(shown()).not.toContain('I agree');
  // Stands for having watched the video to its end, so the test needn't play it.
  document.querySelector('dialog video')?.dispatchEvent(new Event('ended'));
  await client.settle();
  expect(shown()).toContain('I agree');
});

it('lets a failed box try again without the others', async () => {
  const client = new TestClient({ user: 'learner', stored: { SplashShowed: 'x' } });
  // The box gives up within these three failures, while the rest of the page loads as usual. `Try
  // again` then gets through.
  client.world.faults.push({ path: 'v1/Report/Performance', times: 3, status: 500, delay: 0 });
  await client.open('/b2b/index');
  expect(client.text()).toContain('This could not be loaded');
  expect(client.text()).toContain('Terminal induction');

  await client.click('Try again');

  expect(client.text()).toContain('7%');
});

it('shows more of a list, from its first row, and keeps what it has when that fails', async () => {
  const client = new TestClient({ user: 'learner', stored: { SplashShowed: 'x' } });
  await client.open('/b2b/index');
  // Pushed after the page has opened, so the first rows are there already and must survive the
  // failure.
  client.world.faults.push({ path: courseWidgets.assigned, times: 3, status: 500, delay: 0 });
  client.element().querySelector<HTMLElement>('app-recent-list .more')?.click();
  await client.settle();
  expect(client.text()).toContain('This could not be loaded');
  expect(client.text()).toContain('Fire extinguishers in the yard');

  await client.click('Try again');

  expect(client.text()).toContain('Hand signals at night');
  const asked = client.requests.filter(({ url }) => url.includes(courseWidgets.assigned));
  // Cuts the address up to the domain's number, which leaves the part for paging. The set drops
  // repeated requests, so the result doesn't depend on how often a failed one was tried. The
  // second query starts at 0 again with a count of 10, not at 5, so the longer list replaces the
  // shorter one.
  const queries = asked.map(({ url }) => url.replace(/.*\?DomainID=\d+/, ''));
  expect([...new Set(queries)]).toEqual(['&startIndex=0&Count=5', '&startIndex=0&Count=10']);
});

it('leaves to the browser who opens a link elsewhere', async () => {
  const client = new TestClient({ user: 'learner', stored: { SplashShowed: 'x' } });
  await client.open('/b2b/index');
  const links = [...document.querySelectorAll<HTMLAnchorElement>('.home_page a')];
  // Keeps the first two parts of each path: `/b2b/elearn/courses/7` splits into an empty string,
  // `b2b`, `elearn` and so on, and becomes `/b2b/elearn`.
  const pages = links.map((link) => link.pathname.split('/').slice(0, 3).join('/'));
  expect(new Set(pages)).toEqual(
    new Set(
      ['accomplishments', 'classroomtraining', 'elearn', 'rankers', 'report'].map(
        (page) => `/b2b/${page}`,
      ),
    ),
  );
  const course = links.find(({ textContent }) => textContent.includes('Securing loads'));
  // `dispatchEvent` returns false if a listener has called `preventDefault`. True therefore means
  // that the click is left to the browser, and false that the app navigates by itself.
  const click = (ctrlKey: boolean) =>
    course?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, ctrlKey }));
  expect(click(true)).toBe(true);
  await client.settle();
  expect(location.pathname).toBe('/b2b/index');

  expect(click(false)).toBe(false);
  await client.settle();
  expect(location.pathname).toBe(course?.pathname);
});

it('tells which learning paths end soon, where the tenant wants that', async () => {
  const client = new TestClient({ user: 'learner', stored: { SplashShowed: 'x' } });
  await client.open('/b2b/index');
  await client.click('Learning paths');
  const lists = [...document.querySelectorAll('app-recent-list')].map((list) => list.textContent);
  // The second list holds the paths that end soon, so a path without a near end must be missing
  // there though it stands in the first.
  expect(lists).toHaveLength(2);
  expect(lists[0]).toContain('New at the terminal');
  expect(lists[1]).toContain('Safe loads');
  expect(lists[1]).not.toContain('New at the terminal');
});

it('asks for what was assigned of every kind before its tab is chosen', async () => {
  const client = new TestClient({ user: 'learner', stored: { SplashShowed: 'x' } });
  await client.open('/b2b/index');
  const assigned = [courseWidgets.assigned, assessWidgets.assigned, learningpathWidgets.accessedLP];
  // Exactly one request for each kind, without a click on a tab: more would mean that something
  // loads twice.
  expect(
    assigned.map((path) => client.requests.filter(({ url }) => url.includes(path)).length),
  ).toEqual([1, 1, 1]);
});

it('leads from the portal to the open feedback, but not back there', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/widgets');
  expect(location.pathname).toBe('/b2b/feedback/feedbacklist');
  // The same client has to be used again, because the page looks at the address the user came
  // from. With a new one he would be led to the list once more.
  await client.open('/b2b/widgets');
  expect(location.pathname).toBe('/b2b/widgets');
});

it('leads an administrator back to where he was', async () => {
  // Both are needed for this way: the stored mode and a user who is an administrator.
  const stored = { mode: 'admin', SplashShowed: 'x' };
  await new TestClient({ user: 'admin', stored }).open('/b2b/index');
  expect(location.pathname).toBe('/admin');
});

it('leaves no calendar on the server, even when a phone can’t fetch it', async () => {
  const device = new TestPhone(); // a phone that can't download any file
  const client = new TestClient({ user: 'learner', device, stored: { SplashShowed: 'x' } });
  await client.open('/b2b/index');
  await client.click('Download');
  // Proves that a calendar was made at all. Otherwise the empty store below would say nothing
  // about its removal.
  const made = client.world.journal.find(({ path }) => path.includes('FileUrl=Get'));
  expect(made?.reply).toBeTruthy();
  expect(calendarsOf(client.tenant).size).toBe(0);
});

it('opens on a phone only courses that the phone could get', async () => {
  const client = new TestClient({
    user: 'learner',
    device: new TestPhone(),
    stored: { SplashShowed: 'x' },
  });
  // More failures than one click should use up, so that the first attempt surely fails.
  client.world.faults.push({ path: elearn.getCourseList, times: 9, status: 500, delay: 0 });
  await client.open('/b2b/index');
  const open = async () => {
    document.querySelector<HTMLElement>('app-recent-list a')?.click();
    await client.settle();
  };
  await open();
  expect(location.pathname).toBe('/b2b/index');
  expect(client.text()).toContain('Something went wrong');

  // Drops the failures that are left over, or the second attempt could still meet them.
  client.world.faults.length = 0;
  await open();

  expect(location.pathname).toContain('/elearn/courses/');
});
