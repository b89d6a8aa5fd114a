import { AppSessionObject } from '#core/app-session-object';
import { DeviceError } from '#core/device/device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { ModalService } from '#core/modal.service';
import { readVisitor } from '#core/visitor';
import { CourseListStore } from '#data/courses/course-list-store';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { WayHere } from '#data/way-here';
import { attemptsOf, openAttempt } from '#demo-server/subjects/courses/courses';
import { nameOf } from '#protocol/course-run/waiting-progress';
import type { CourseListFile } from '#protocol/courses/paths';
import { enAppSession } from '#protocol/session-keys';
import { courseAddress } from '#testing/learning-address';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow, TestPhone } from '#testing/test-phone';
import { certificateOf } from './course-certificate-words';

/**
 * Matches any part of the URL and counts a request once it is sent, even while its answer is still
 * held back.
 */
const sent = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path));

it('shows a result that the service didn’t tell at first', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  // `window.API` is the SCORM 1.2 interface that a running package calls. The test plays the
  // package's part and reports the completion through it.
  window.API?.LMSSetValue('cmi.core.lesson_status', 'completed');
  // Pushed only after the course has started, so that the opening load succeeds and the one after
  // "Done" fails. With `times: 1` the next attempt gets through.
  client.world.faults.push({ path: 'v1/courses/Details', times: 1, status: 500, delay: 0 });
  await client.click('Done');
  const state = () => document.querySelector('.page-head .state')?.textContent;
  expect(state()).toContain('Not started');
  // The state comes right without another click, but only after a while. The poll may take 8
  // seconds, which is why the test has a limit of 15.
  await expect.poll(state, { timeout: 8000 }).toContain('Completed');
}, 15_000);

it('asks what the learner thinks only of courses that have a form for it', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  expect(client.text()).toContain('Give feedback');
  await client.open(courseAddress(client, 11, 102));
  // Shows that the second course has rendered. Without this, the missing feedback button could
  // just mean an empty page.
  expect(client.text()).toContain('Lift with your legs');
  expect(client.text()).not.toContain('Give feedback');
});

it('gives the focus back to the button that began a course', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  const start = document.querySelector<HTMLElement>('app-coursedetails .page-head button');
  start?.focus();
  // A scripted click doesn't move the focus, so the button is focused by itself first, as it would
  // be for somebody at a keyboard.
  start?.click();
  await client.settle();
  expect(start?.closest('[inert]')).not.toBeNull(); // the running course covers the page
  // Moves the focus into the running course. Otherwise it might never have left the start button,
  // and the check at the end would prove nothing.
  document.querySelector<HTMLElement>('.course-stage button')?.focus();

  await client.click('Done');

  // An inert element can't take the focus, so the page has to be uncovered before the focus is
  // given back. The comparison is with the very element from before the start, so the button must
  // not be rendered anew either.
  expect(document.activeElement).toBe(start);
  expect(start?.closest('[inert]')).toBeNull();
});

it('asks nothing more for a path that another one has completed', async () => {
  const client = new TestClient({ user: 'learner' });
  // Has to be set before the page opens, so that path 505 counts as the one that led to course
  // 105.
  client.get(WayHere).toPath(505, '105');
  await client.open(courseAddress(client, 121, 105));
  const beside = document.querySelector('app-paths-beside aside')?.textContent;
  expect(beside).toContain('100% of the path is done');
  expect(beside).not.toContain('You need to');
});

it('opens from its address alone, whatever led to another course in another tab', async () => {
  // These leftovers name course 111 and path 503, while the address names course 101. The
  // breadcrumb and the missing enrolment show that the address wins.
  const stored = { coursedetailsID: '111', launchedFromLP: '503' };
  const other = { AssingedCourse: 'false', unassingedCourse: '111' };
  const client = new TestClient({ user: 'learner', stored: { ...stored, ...other } });
  await client.open(courseAddress(client, 11, 101));
  expect(document.querySelector('.breadcrumb1')?.textContent).toContain('Loads');

  await client.click('Start the course');

  expect(window.API).toBeDefined();
  expect(sent(client, 'Catalogue/Enroll')).toEqual([]);
});

it('plays a package at this page’s own site, where it finds its interface, though the tenant has another', async () => {
  const client = new TestClient({ user: 'learner' });
  client.get(EncryptedStorage).set(enAppSession.domainUrl, 'http://tenant.example');
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  const frame = document.querySelector<HTMLIFrameElement>('app-course-stage iframe');
  // A SCORM package looks for its interface in the windows around it, and a browser lets it reach
  // them only from the same origin. A frame at the tenant's address would load but find no `API`.
  expect(frame?.src).toMatch(`${location.origin}/Courses/`);
});

it('puts a course on the phone when the learner enrols', async () => {
  const device = new TestPhone();
  const stored = { SplashShowed: 'x', AssingedCourse: 'false', unassingedCourse: '111' };
  // So that the reply has "NO".
  const client = new TestClient({ user: 'learner', device, stored, rough: false });
  await client.open(courseAddress(client, 2, 111));

  // In this state the button enrols instead of starting. Afterwards it reads "Start the course",
  // and the course is in the list on the phone's disk as well.
  document.querySelector<HTMLElement>('app-coursedetails .page-head button')?.click();
  await client.settle();

  expect(client.text()).toContain('Start the course');
  expect(device.disk.entries.get('data/courseList.json')).toContain('Passwords that last');
});

it('goes on showing a phone’s course when nothing new can be had after it', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open(courseAddress(client, 3, 107));
  // Comes after the opening, so the page already has its course when the later loads begin to
  // fail. The heading must survive those failures.
  client.world.faults.push({ path: 'v1/courses/GetLatest', times: 9, status: 500, delay: 0 });

  await client.click('Start the course');
  document.querySelector('dialog')?.close();
  await client.settle();

  expect(document.querySelector('app-coursedetails h1')?.textContent).toContain('Crane signals');
});

it('completes no film of a video service that could not begin in the page', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 3, 109));
  const path = 'v1/Scorm/InitializeUser';
  // The first launch fails after 1.5 seconds, which leaves time for a completion to slip out
  // before the error shows. None may.
  client.world.faults.push({ path, times: 1, status: 500, delay: 1500 });
  await client.click('Start the course');
  await expect.poll(() => client.text(), { timeout: 5000 }).toContain('Error launching course');
  expect(sent(client, 'courses/Status')).toHaveLength(0);

  client.get(ModalService).close();
  // The single failure is used up, so this start succeeds and sends one status. That also shows
  // that the zero above was no accident of the setup.
  await client.click('Start the course');
  await expect.poll(() => sent(client, 'courses/Status'), { timeout: 5000 }).toHaveLength(1);
});

// The last column is the number of status requests 1.5 seconds after the page has loaded. The film
// has 0 while its waiting element is there, and 1 once the page is emptied. The document has 1
// from the start, although its viewer's page also contains a video element.
it.each([
  ['a film once its window can play it', 121, 105, '<p id="waiting"></p><video></video>', 0],
  ['a document, whatever its viewer loads', 3, 113, '<img src="a.gif"><video></video>', 1],
])('completes on a phone %s', async (_, topicID, courseID, page, atOnce) => {
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response()); // the document is there
  const device = new PhoneWithWindow();
  device.page.body.innerHTML = page;
  const client = new TestClient({ user: 'learner', device });
  await client.open(courseAddress(client, topicID, courseID));
  await client.click('Start the course');
  await expect.poll(() => device.opened).toHaveLength(1);
  device.show('loadstop', '');
  // Real time, as a document counts about a second after it has opened. A shorter wait would find
  // 0 for both rows.
  await new Promise((resolve) => setTimeout(resolve, 1500));
  expect(sent(client, 'courses/Status')).toHaveLength(atOnce);
  device.page.body.innerHTML = '';
  await expect.poll(() => sent(client, 'courses/Status'), { timeout: 3000 }).toHaveLength(1);
});

it('says in a browser that a film has begun only once its window can play it', async () => {
  const player = { readyState: 0 };
  // Hides the global `document` within this test. It returns the player for whatever selector it
  // is asked.
  const document = { querySelector: () => player };
  vi.spyOn(window, 'open').mockReturnValue({ closed: false, document } as never);
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 121, 105));
  await client.click('Start the course');
  // The window is open all this time with `readyState` at 0, and no status goes out. Only the
  // change to 1 below releases it.
  await new Promise((resolve) => setTimeout(resolve, 2200));
  expect(sent(client, 'courses/Status')).toHaveLength(0);
  player.readyState = 1;
  await expect.poll(() => sent(client, 'courses/Status'), { timeout: 5000 }).toHaveLength(1);
}, 15_000);

/** Starts a film whose end the learner has seen in another tab since this one opened. */
async function startSeenFilm(refusals: number): Promise<TestClient> {
  // The player is ready from the beginning, so only what the service knows of the attempt can hold
  // the status back.
  const document = { querySelector: () => ({ readyState: 1 }) };
  vi.spyOn(window, 'open').mockReturnValue({ closed: false, document } as never);
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 121, 105));
  const learner = accountOf(client.world, 'b2b', 'learner');
  // Changed on the server after the page has opened, so the page still holds the older state when
  // the film starts.
  openAttempt(attemptsOf(client.tenant), learner, 105).status = 'Completed';
  // The course alone, and then the whole list.
  const fault = { path: 'v1/courses', times: 2 * refusals, status: 500, delay: 0 };
  // Each refusal takes two failures, one for each of those requests: `refusals` of 0 gives 0
  // failures, and 1 gives 2.
  client.world.faults.push(fault);
  await client.click('Start the course');
  return client;
}

it('lowers no film that was seen to its end in another tab', async () => {
  const client = await startSeenFilm(0);
  const state = () => client.element().querySelector('.page-head .state')?.textContent;
  // Waiting for "Completed" first makes sure that the page has learnt of the other tab. Only then
  // does the absence of a status request mean anything.
  await expect.poll(state, { timeout: 5000 }).toContain('Completed');
  expect(sent(client, 'courses/Status')).toHaveLength(0);
}, 15_000);

it('says that a film has begun only once the service tells whether it was seen', async () => {
  const client = await startSeenFilm(1);
  const outbox = client.get(ProgressOutbox);
  // While the service refuses to tell, the beginning of the film waits in the outbox instead of
  // being sent unchecked.
  await expect.poll(() => outbox.isWaiting(105), { timeout: 5000 }).toBe(true);
  // By now the service answers that the film is completed. The entry leaves the outbox without a
  // request, since sending it would put the attempt back to merely begun.
  await outbox.sendLatest();
  expect(outbox.isWaiting(105)).toBe(false);
  expect(sent(client, 'courses/Status')).toHaveLength(0);
}, 15_000);

it('undoes nothing with what a phone’s course window has left without a network', async () => {
  const device = new PhoneWithWindow();
  const client = new TestClient({ user: 'learner', device });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  await expect.poll(() => device.opened).toHaveLength(1);
  const { person } = accountOf(client.world, 'b2b', 'learner');
  // The server's attempts are keyed by the learner's id and the course's id, parted by a space.
  // This is the live object, so changing it below changes what the server knows.
  const attempt = attemptsOf(client.tenant).get(`${person.id} 101`);
  const place = (page: string) => ({ 'cmi.core.lesson_location': page });
  const record = { courseID: '101', communicationid: attempt?.communicationID, obj: place('3') };
  const { domainID, userCode } = readVisitor(client.get(AppSessionObject));
  const owner = { domainID: String(domainID), userCode };
  // Owner and communication id make up the entry's identity, from which `nameOf` derives its
  // storage key. They have to be those of the visitor and the attempt under test.
  const entry = { kind: 'record', owner, of: record.communicationid ?? '' } as const;
  const name = nameOf(entry);
  // Puts the entry where the course window would have left it. The record is JSON within JSON:
  // `text` is a string of its own inside the stored entry.
  device.stored
    .set('communicationid', String(record.communicationid))
    .set(name, JSON.stringify({ ...entry, name, text: JSON.stringify(record), base: [''], at: 1 }));
  device.show('loadstop', '');
  // Waits until the page has taken the entry over from the window. The closing quote of a nested
  // text is escaped, as in \"3\", so the search is for the opening quote and the digit only.
  await expect.poll(() => localStorage.getItem(name), { timeout: 8000 }).toContain('"3');
  // Offline before the window closes, so that the exit can't send page 3 while the server still
  // has the older place.
  device.isOnline.set(false);
  device.show('exit', '');
  await client.settle();
  // The learner went on at his computer.
  if (attempt) attempt.values = { ...attempt.values, ...place('9') };

  device.isOnline.set(true);
  // The phone says page 3 and the server by now page 9. The outbox has to notice that the server
  // moved on, so it sends no values and 9 stays.
  await client.get(ProgressOutbox).sendLatest();

  expect(sent(client, 'UserKeyValues')).toHaveLength(0);
  expect(attempt?.values).toMatchObject(place('9'));
}, 15_000);

it('completes no downloaded document that no app of the phone opens', async () => {
  const device = new TestPhone();
  // Stands for a phone on which the file exists but has no app to open it. The check that it was
  // called once shows that the launch did get as far as the downloaded file.
  const openFile = vi.fn(() => Promise.reject(new DeviceError('unavailable', 'No app opens it')));
  device.openFile = openFile;
  const client = new TestClient({ user: 'learner', device });
  await client.open(courseAddress(client, 3, 107));
  const { entries } = device.disk;
  const list = JSON.parse(entries.get('data/courseList.json') ?? '') as CourseListFile;
  const here = { IsDownloaded: '1', newUpdatedPath: 'data/x/signals.pdf' } as const;
  // Ids are compared as strings, so it doesn't matter whether the stored list has them as numbers
  // or as text.
  const courses = list.courses.map((one) => (String(one.id) === '107' ? { ...one, ...here } : one));
  entries.set('data/courseList.json', JSON.stringify({ ...list, courses }));
  entries.set(here.newUpdatedPath, '');
  // The page loaded its course before the list on the disk was changed. This brings the edited
  // entry, now marked as downloaded, to the page.
  await client.get(CourseListStore).showStored(107);
  await client.settle();

  await client.click('Start the course');

  expect(openFile).toHaveBeenCalledOnce();
  const head = document.querySelector('app-coursedetails .page-head');
  expect(head?.textContent).toContain('Not started');
});

it('shows the path of a course again on a customer’s phone that has lost its network', async () => {
  const device = new TestPhone();
  const client = new TestClient({ tenant: 'b2c', user: 'learner', device });
  client.get(WayHere).toPath(502, '101');
  await client.open(courseAddress(client, 11, 101));
  // The list of paths must be on the disk while the network is still there, since the page opened
  // below has nothing else to draw from.
  expect(device.disk.read('data/learningpathList.json')).toContain('"REF_LP_ID":');
  device.isOnline.set(false);
  await client.settle();

  await client.open(`/b2c/learningpath/details/${client.get(EncryptedStorage).addressId(502)}`);

  expect(document.querySelectorAll('.m-timeline-1__item')).toHaveLength(1);
});

it('lets a learner go on only to the step that is next', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 102));
  // Only steps that can be opened have an `href`. From course 102 that is just the one after it.
  const links = [...document.querySelectorAll('app-path-steps a[href]')];
  expect(links).toHaveLength(1);
  expect(links[0]?.textContent).toContain('Securing loads');
});

it('opens no course over the step that its learner has gone on to', async () => {
  const client = new TestClient({ user: 'learner' });
  // A success that comes late, not a failure: the launch would go through if the learner had
  // stayed.
  const late = { path: 'v1/Scorm/InitializeUser', times: 1, status: 200, delay: 500 };
  client.world.faults.push(late);
  await client.open(courseAddress(client, 11, 102));
  const started = client.click('Start the course');
  // The learner leaves only when the launch request is under way. Clicking the next step earlier
  // would test a launch that hadn't begun.
  await vi.waitFor(() => expect(sent(client, 'InitializeUser')).toHaveLength(1));
  document.querySelector<HTMLElement>('app-path-steps a[href]')?.click();
  // Waits for the late answer to be dealt with, as it is the answer that could open the course
  // over the new page.
  await started;

  const title = document.querySelector('app-coursedetails h1')?.textContent;
  expect(title).toBe('Securing loads on trucks');
  expect(document.querySelector('.course-stage')).toBeNull();
});

it('counts a rating that the server has taken, and no other', async () => {
  const client = new TestClient({ user: 'learner' });
  const rate = async () => {
    document.querySelector<HTMLElement>('[aria-label="5 stars"]')?.click();
    await client.settle();
  };
  // Fails the first rating only. The count of five stars stays at 2 and the given stars are taken
  // back; the second try brings it to 3 and clears the message.
  client.world.faults.push({ path: 'v1/FeedBack/Rating', times: 1, status: 500, delay: 0 });
  await client.open(courseAddress(client, 11, 101));

  await rate();
  expect(client.text()).toContain('Something went wrong');
  expect(client.text()).toContain('5 stars (2)');
  expect(document.querySelector('app-rating-stars .given')).toBeNull();

  await rate();
  expect(client.text()).toContain('5 stars (3)');
  expect(client.text()).not.toContain('Something went wrong');
  expect(document.querySelector('app-rating-stars .given')).not.toBeNull();
});

it('says when a course can’t be loaded, and tries again', async () => {
  const client = new TestClient({ user: 'learner' });
  client.world.faults.push({ path: 'v1/courses', times: 4, status: 500, delay: 0 });
  await client.open(courseAddress(client, 11, 101));
  expect(document.querySelector('app-coursedetails app-load-failed')).not.toBeNull();

  // Drops whatever failures are left over, so the retry succeeds however many requests the first
  // load has used.
  client.world.faults.length = 0;
  document.querySelector<HTMLElement>('app-coursedetails app-load-failed button')?.click();
  await client.settle();

  expect(document.querySelector('app-coursedetails h1')?.textContent).toContain('Securing loads');
});

const course = { id: 1, topicId: 1, name: 'Loads', CourseCompletionDate: '01/02/2026' };
const assessed = { ...course, PostAssessmentPassingScore: '80', PostAssessmentExpiredOn: '2027' };

// Columns: the record, whether the edition certifies the assessment, and the expected score and
// date. A score of "-" becomes "0". With an assessment the certificate shows its passing score, 80
// instead of the 75 reached, and its expiry date. The last row has the same record, but 75 and the
// completion date.
it.each([
  ['without a score', { ...course, Score: '-' }, true, '0', '01/02/2026'],
  ['with a score', { ...course, Score: 75 }, true, 75, '01/02/2026'],
  ['with an assessment', { ...assessed, Score: 75 }, true, 80, '2027'],
  [
    'of an edition that certifies the course alone',
    { ...assessed, Score: 75 },
    false,
    75,
    '01/02/2026',
  ],
])('certifies a course %s', (_, record, certifiesAssessment, score, date) => {
  expect(certificateOf(record, certifiesAssessment)).toMatchObject({ name: 'Loads', score, date });
});

it('congratulates whoever has earned a badge by completing the course, and says that he saw it', async () => {
  // Only the timeouts are faked, and they also advance with real time. The page goes on as usual,
  // while the wait for the badge to go can be skipped below.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const client = new TestClient({ user: 'learner' });
  await client.open(courseAddress(client, 11, 101));
  await client.click('Start the course');
  await client.click('Done');
  // Leaving the course without completing it must not ask for badges.
  expect(sent(client, 'NewBadges')).toEqual([]);

  await client.click('Continue the course');
  window.API?.LMSSetValue('cmi.core.lesson_status', 'completed');
  const overlay = document.querySelector<HTMLElement>('.badges_body');
  // Not awaited, since on a slow machine the badge may be hidden again by then.
  const done = client.click('Done');
  await expect.poll(() => overlay?.hidden).toBe(false);
  expect(document.body.classList).toContain('remove_scroll');
  await done;

  await client.open('/b2b/rankers');
  // Lets the badge's time run out on another page. The scroll lock sits on the body, which
  // outlives the course page, so it has to be lifted here too.
  await vi.advanceTimersByTimeAsync(5000);
  await client.settle();

  expect(document.body.classList).not.toContain('remove_scroll');
  // Cuts everything up to the action's value, which leaves "GET" or "POST" as long as the action
  // ends the URL. The "POST", which says that the badge was seen, comes last.
  const actions = sent(client, 'NewBadges').map(({ url }) => url.replace(/.*Action=/, ''));
  expect(actions).toEqual(['GET', 'GET', 'POST']);
});
