/*
 * Drives the whole app through TestClient and checks what learners notice of the frame: when its
 * menu folds, what it lists, where it leads, and what stays open. Several tests read FrameState
 * directly, others only the page, the address and the trail. A second theme is the way back held
 * by WayHere, which may change only when a page is really left. Globals such as innerWidth, fetch
 * and the sandbox flag are replaced within a test and restored at its end, so that later tests
 * don't inherit them.
 */
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Leaving } from '#core/leaving';
import { NavigationService } from '#core/navigation.service';
import { LearningLink } from '#data/learning-link';
import { WayHere } from '#data/way-here';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { FrameState } from './frame-state';

// The two folded cases have different causes. For 'b2c' the profile itself begins folded; for
// 'external' begin() first unfolds the menu, and foldIfWanted() then folds it again.
it.each([
  ['b2b', false],
  ['external', true], // its tenant wants the menu closed
  ['b2c', true],
] as const)('begins in the frame of %s with the menu folded: %s', async (tenant, isFolded) => {
  const client = new TestClient({ user: 'learner', tenant });
  await client.open('/');
  const { classList } = document.body;
  expect(classList.contains('m-aside-left--minimize')).toBe(isFolded);
});

it('folds the portal’s menu with a new width of the window, not with a phone’s keyboard', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/');
  const frame = client.get(FrameState);
  // Starts from an open, unfolded menu each time, so that the returned pair shows what the resize
  // alone has done.
  const after = (width: number) => {
    frame.isMenuOpen.set(true);
    frame.isMinimized.set(false);
    // The width must change before the event, because fitWidth() compares innerWidth with the one
    // it stored last.
    vi.stubGlobal('innerWidth', width);
    dispatchEvent(new Event('resize'));
    return [frame.isMenuOpen(), frame.isMinimized()];
  };
  // The same width stands for a keyboard that changes only the height, so nothing folds.
  expect(after(innerWidth)).toEqual([true, false]);
  // A single pixel is enough: from 1024 to 1023, for example, the slid-in menu closes and the
  // icons remain.
  expect(after(innerWidth - 1)).toEqual([false, true]);
  vi.unstubAllGlobals();
});

it('shows a sandbox of the portal with its courses only', async () => {
  // Set before the client exists, so that everything the app builds from the flag already sees a
  // sandbox.
  const build = vi.spyOn(environment, 'isSandbox', 'get').mockReturnValue(true);
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/elearn');
  const entries = [...client.element().querySelectorAll('#divMenuList a')];
  expect(entries.map(({ textContent }) => textContent.trim())).toEqual(['Elearn']);
  build.mockRestore();
});

it('says so when a search of the menu finds nothing, and shows all once it is folded', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/elearn');
  // Looks the menu up anew on each call, since its content changes between the checks.
  const menu = () => client.element().querySelector('#m_aside_left')?.textContent;
  const search = client.element().querySelector<HTMLInputElement>('.menu-search');
  if (!search) throw new Error('No search');
  search.value = 'no such entry';
  // Setting a value by script fires no event, so the app would not notice the search without this
  // one.
  search.dispatchEvent(new Event('input'));
  await client.settle();
  expect(menu()).toContain('Nothing found');
  client.element().querySelector<HTMLElement>('#m_aside_left_minimize_toggle')?.click();
  await client.settle();
  expect(menu()).not.toContain('Nothing found');
  expect(menu()).toContain('E-learning');
});

it('leads by the menu from a page to the entry that it lies below', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/classroomtraining/RequestNewTraining');
  // The open page has no active entry of its own: the active one is that of the page above it, and
  // pressing it must still navigate.
  client.element().querySelector<HTMLElement>('#divMenuList .active')?.click();
  await client.settle();
  expect(location.pathname).toBe('/b2b/classroomtraining');
});

/** They stay alive above the pages that they open. */
it.each([
  ['/assess', `/assesslist/${encryptText('11')}`],
  ['/elearn', `/courses/${encryptText('11')}`],
  ['/learningpath', `/details/${encryptText('502')}`],
  ['/OJTModule', `/form/${encryptText('UFA1')}/${encryptText('Quay crane')}`],
  ['/support', '/ticketdetails/1045'],
  ['/videos', '/courses/details'],
])('leads by the menu up to %s, whose trail shows as at first', async (path, below) => {
  // The stored menu has this one entry, so the first link of the menu list is the one under test.
  const menu = encryptText(JSON.stringify([{ path, Name: 'Entry', title: 'Entry' }]));
  const stored = { [enAppSession.userModule]: menu };
  const client = new TestClient({ user: 'learner', stored });
  const trail = () => client.element().querySelector('.breadcrumb1')?.textContent.trim();
  await client.open(`/b2b${path}`);
  const first = trail();
  // Without this check a missing trail would be undefined both times and pass the comparison at
  // the end.
  expect(first).toBeTruthy();
  await client.open(`/b2b${path}${below}`);
  // Proves that the page below has changed the trail, so that finding the first one again means
  // something.
  expect(trail()).not.toBe(first);
  client.element().querySelector<HTMLElement>('#divMenuList a')?.click();
  await client.settle();
  expect([location.pathname, trail()]).toEqual([`/b2b${path}`, first]);
});

it('asks once before the menu leads away, and whoever stays keeps his way back', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/learningpath');
  await client.open('/b2b/library');
  client.get(WayHere).fromPath(502, 'details');
  client.get(Leaving).askWith(() => 'LEAVE_UNSAVED');
  const { questions } = client.get(ConfirmDialogService);
  const trail = () => client.element().querySelector('.breadcrumb1')?.textContent;
  const before = trail();
  // The second round shows that a refusal doesn't use up the question: the next entry asks again.
  for (const entry of ['Home', 'Assessments']) {
    const pressed = client.click(entry); // it waits for the answer
    // Exactly one question may be open, even if several parts of the app take part in leaving.
    await expect.poll(questions).toHaveLength(1);
    questions()[0]?.answer(false);
    await pressed;
    expect(questions()).toEqual([]);
    expect([location.pathname, trail()]).toEqual(['/b2b/library', before]);
    // The number 502 comes back as text, and a refused departure must not have cleared it.
    expect(client.get(WayHere).lastPath.id).toBe('502');
  }
});

it('keeps the way back while the next page’s code is missing, and tells that page its own', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/library');
  const way = client.get(WayHere);
  way.fromPath(502, 'details');
  const router = client.get(Router);
  // The kind of error matters: this one means that the code could not be fetched, while the plain
  // Error of 'broken' comes from code that was fetched and fails.
  const gone = new TypeError('Failed to fetch dynamically imported module');
  const pages = [
    { path: 'gone', loadComponent: () => Promise.reject(gone) },
    { path: 'broken', loadComponent: () => Promise.reject(new Error('Its code fails')) },
  ];
  // The router takes the first route that matches, so the test's pages must stand before those
  // that fit any address.
  router.resetConfig([...pages, ...router.config]);
  vi.stubGlobal('fetch', () => Promise.resolve({ ok: true })); // the server is there
  // Each target gets its own callback for the moment of leaving. Neither may run while both
  // navigations fail, so the id stays '502'.
  client.get(NavigationService).onceLeft(() => way.begin());
  await client.get(NavigationService).follow('/gone');
  client.get(NavigationService).onceLeft(() => way.fromPath(7, 'details'));
  await client.get(NavigationService).follow('/broken');
  await client.settle();
  expect([location.pathname, way.lastPath.id]).toEqual(['/b2b/library', '502']);
  await client.click('Update now');
  vi.unstubAllGlobals();
  // Only the address of the missing page is loaded afresh, and only its callback has run: begin()
  // leaves an empty id, where that of the broken page would have left '7'.
  expect([client.left, way.lastPath.id]).toEqual([[`${location.origin}/gone`], '']);
});

it('forgets a page whose code the network has kept back once another one opens', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/library');
  const router = client.get(Router);
  const gone = new TypeError('Failed to fetch dynamically imported module');
  const page = { path: 'gone', loadComponent: () => Promise.reject(gone) };
  router.resetConfig([page, ...router.config]);
  // Here the server doesn't answer either, so the message speaks of the connection instead of
  // offering an update.
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')));
  await client.get(NavigationService).follow('/gone');
  await client.settle();
  vi.unstubAllGlobals();
  expect(client.text()).toContain('The learning service cannot be reached');

  await client.click('Home');

  expect(client.text()).not.toContain('The learning service cannot be reached');
});

it('leads home by a second press too, and by a changed mind takes nothing along', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/clearhistory'); // where the first press has led
  await client.click('Home');
  expect(location.pathname).toBe('/b2b/index');

  // Not awaited on purpose: the course is still opening when the next navigation starts and
  // overtakes it.
  void client.get(LearningLink).course(7, 11, { fromPath: 502 }).open(false);
  await client.get(NavigationService).follow('/b2b/library');
  await client.settle();
  expect(location.pathname).toBe('/b2b/library');
  // Neither the 502 of the abandoned course nor its launch flag may reach the library, which would
  // otherwise offer a wrong way back.
  expect(client.get(WayHere).lastPath.id).toBe('');
  expect(localStorage.getItem('islaunchfromextmodule')).not.toBe('true');
});

it('closes what is open over the page with the phone’s back button first', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/library');
  await client.click('Close'); // what the app may do on the phone
  const frame = client.get(FrameState);
  const back = async () => {
    document.dispatchEvent(new Event('backbutton'));
    await client.settle();
  };
  frame.isMenuOpen.set(true);
  // FrameState registers for the back button in an effect, which has to run before the button is
  // pressed.
  await client.settle();
  await back();
  frame.toggle('account');
  await client.settle();
  await back();
  expect([frame.isMenuOpen(), frame.popOver(), location.pathname]).toEqual([
    false,
    null,
    '/b2b/library',
  ]);
  // With menu and pop-over closed, the effect has withdrawn its handler, so this press reaches the
  // page.
  await back();
  expect(location.pathname).not.toBe('/b2b/library');
});
