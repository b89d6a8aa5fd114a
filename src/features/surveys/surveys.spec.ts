/*
 * Runs the feedback pages against a demo server whose state the tests can read and change. They
 * choose, fill and click as a user would, then look at the page text, the address, the stored
 * feedback or the recorded requests. A fault pushed onto the world makes calls to its path go
 * wrong, as many of them as `times` says. Some tests also play another tab or a phone, through
 * local storage, a second injector or a test device.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { newWorld } from '#demo-server/new-world';
import { attemptsOf, openAttempt } from '#demo-server/subjects/courses/courses';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import { feedbackOf } from '#demo-server/subjects/surveys/feedback';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { SentProgress } from '#data/courses/sent-progress';
import { WayHere } from '#data/way-here';
import type { CatalogueApprovalRecord } from '#protocol/surveys/feedback';
import { feedbackModuleKeys, managerfeedback } from '#protocol/surveys/paths';
import { enAppSession } from '#protocol/session-keys';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * `formOn(101)` encrypts 101, 1 and 0 one by one and joins them in the order of the route's
 * parameters.
 */
const formOn = (course: number, form = 1) =>
  `/b2b/feedback/feedbackform/${[course, form, 0].map((id) => encryptText(String(id))).join('/')}`;
/**
 * Searches anew at each call, so it finds the button as it is now, or undefined if there is none.
 */
const closeButton = () =>
  [...document.querySelectorAll('button')].find(
    ({ textContent }) => textContent.trim() === 'Close',
  );

/**
 * The text holds # and | on purpose: these characters also divide the answers in what is sent, so
 * they show whether the form escapes them.
 */
async function answerCourseForm(client: TestClient): Promise<void> {
  await client.choose('dd11', 'Fair');
  await client.choose('dd12', 'Excellent');
  await client.fill('#ta13', 'Check strap #2 | twice');
}

it('asks for what is missing, keeps the answers when they can’t be sent, and thanks once they are', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(formOn(101));
  expect(client.text()).toContain('Feedback on the course');
  // The field dd12 is left out, so the form has to refuse to send.
  await client.choose('dd11', 'Fair');
  await client.fill('#ta13', 'x');
  await client.click('Send');
  expect(client.text()).toContain('Choose one from its list');
  await client.click('Close');
  // Closing the message puts the focus on the field that still lacks its answer.
  expect(document.activeElement?.id).toBe('dd12');

  await answerCourseForm(client);
  // One failure that stores nothing. The answers aren't filled in again below, so the later sends
  // work only if the form has kept them.
  client.world.faults.push({
    path: feedbackModuleKeys.feedbackFormPost,
    times: 1,
    status: 500,
    delay: 0,
  });
  await client.click('Send');
  expect(client.text()).toContain('could not be sent');
  expect(feedbackOf(client.tenant)).toEqual([]);

  // A copy of the session, which is put back further down to play a new sign-in.
  const session = Object.entries<string>(localStorage);
  const event = { key: String(enAppSession.UserPassWord) };
  localStorage.clear(); // like a sign-out in another tab
  // A browser fires storage events only in the other tabs, so the test has to dispatch one itself.
  dispatchEvent(new StorageEvent('storage', event));
  await client.click('Send');
  expect(client.text().match(/Sign in again to go on/g)).toHaveLength(1);
  for (const [key, value] of session) localStorage.setItem(key, value);
  dispatchEvent(new StorageEvent('storage', event));
  await client.settle();

  client.world.faults.push({
    path: feedbackModuleKeys.feedbackFormPost,
    times: 1,
    status: 200,
    says: 'Feedback already submitted', // the first try was stored, but its reply was lost
    delay: 0,
  });
  await client.click('Send');

  // The reply that the feedback was already submitted counts as a success for the learner.
  expect(client.text()).toContain('Thank you');
  // Fair for dd11 is stored as `11#3#|` and Excellent for dd12 as `12#1#|`. In the text, # has
  // become %23 and | has become %7C, so they can't be taken for dividers.
  expect(feedbackOf(client.tenant)).toMatchObject([
    {
      feedBackID: 1,
      managerFeedBackID: 0,
      moduleID: 101,
      moduleType: 'ELEARN',
      ratingValue: '11#3#|12#1#|',
      answerText: '13#Check strap %232 %7C twice#|14#0#|',
      feedbackComment: '',
    },
  ]);
  await client.click('Back');
  expect(location.pathname).toBe('/b2b/elearn');
});

it('knows in a tab of its own that it is about a path, and leads back there', async () => {
  const client = new TestClient({ user: 'learner' });
  // The form is opened directly, without the path's page before it, so it has the address and this
  // entry to go by.
  localStorage.setItem('launchedFromLP', '501');
  await client.open(`${formOn(501, 4)}?on=path`);
  expect(client.text()).toContain('Feedback on the learning path');
  await client.choose('dd21', 'Good');
  await client.click('Send');
  await client.click('Back');

  // Without `on=path` the first test got ELEARN here.
  expect(feedbackOf(client.tenant)[0]?.moduleType).toBe('LEARNINGPATH');
  expect(location.pathname).toContain('/learningpath/details/');
});

it('leads back to its own path, whatever another tab has opened since', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(`/b2b/learningpath/details/${encryptText('502')}`);
  await client.click('Give feedback');
  // Plays another tab that opened path 505 after this one had opened 502. The heading at the end
  // must be that of 502.
  localStorage.setItem('launchedFromLP', '505');
  await client.choose('dd21', 'Good');
  await client.click('Send');
  await client.click('Back');

  expect(document.querySelector('app-path-head h1')?.textContent).toBe('Safe loads');
});

it('lets the path that led to a course count the feedback on it', async () => {
  const client = new TestClient({ user: 'learner' });
  const learner = accountOf(client.world, 'b2b', 'learner');
  // Three things are set up before the form opens: the enrolment on path 516, a completed attempt
  // at course 107, and the note that this path led to that course.
  enrolmentsOf(client.tenant).add(`${learner.person.id} path 516`);
  openAttempt(attemptsOf(client.tenant), learner, 107).status = 'Completed';
  client.get(WayHere).toPath(516, '107');
  await client.open(`${formOn(107)}?on=course`);
  await answerCourseForm(client);
  await client.click('Send');

  await client.open('/b2b/learningpath');
  expect(client.text()).toMatch(/In your own words\s*33% done/);
});

it('shows in other tabs what feedback has closed, once the learner comes back to them', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(`${formOn(501, 4)}?on=path`);
  // Plays the second tab: it has a ProgressOutbox and a SentProgress of its own and takes
  // everything else from the injector of TestBed.
  const tab = createEnvironmentInjector(
    [ProgressOutbox, SentProgress],
    TestBed.inject(EnvironmentInjector),
  );
  // An injector creates a service when it is first asked for, so this makes sure that the outbox
  // exists before the feedback is sent.
  tab.get(ProgressOutbox);
  await client.choose('dd21', 'Good');
  await client.click('Send');

  const newsAfterReturn = async () => {
    await client.comeBack();
    return tab.get(SentProgress).times();
  };
  // The poll repeats the whole function, so each try plays another return to the tab until the
  // count is 1.
  await expect.poll(newsAfterReturn).toBe(1);
  // The injector was made by hand, so the test also ends it by hand.
  tab.destroy();
});

it('holds the learner up until nothing required is left, but not for a form that fails', async () => {
  const client = new TestClient({ user: 'veteran' });
  await client.open('/b2b/feedback/feedbacklist');
  expect(client.text()).toContain('Required answers left: 2');
  expect(closeButton()?.disabled).toBe(true);
  // Reads the number on the active tab anew at each call, so it can be compared before and after a
  // send.
  const count = () => Number(document.querySelector('app-tabs .active .count')?.textContent);
  const before = count();
  await client.click('Securing loads');
  await answerCourseForm(client);
  await client.click('Send');
  expect(count()).toBe(before - 1);
  expect(client.text()).toContain('One required answer is left');

  // Only the first rating fails; the second click on the star, further down, meets no fault.
  client.world.faults.push({ path: 'v1/FeedBack/Rating', times: 1, status: 500, delay: 0 });
  await client.click('Stars to give');
  // Finds the star whose label begins with 4, looked up again for each click in case the page has
  // been redrawn.
  const star = () => document.querySelector<HTMLElement>('app-rating-stars [aria-label^="4"]');
  star()?.click();
  await client.settle();
  expect(client.text()).toContain('Something went wrong');
  // A required answer is still open, but the learner has tried, so the failure lets him close the
  // page.
  expect(closeButton()?.disabled).toBe(false);
  star()?.click();
  await client.settle();
  await client.click('Close');

  expect(location.pathname).toBe('/b2b/index');
  expect(localStorage.getItem('isFeedbackShown')).toBe('true');
});

it('sends each answer to a request with its own remark', async () => {
  const client = new TestClient({ user: 'manager' });
  await client.open('/b2b/managerfeedback');
  expect(client.text()).toContain('about Ana Lindqvist');
  // That of the manager himself isn't shown.
  expect(client.text().match(/Securing loads/g)).toHaveLength(1);
  // Both remarks are filled in before either is sent, so a mix-up between the rows would show in
  // the requests.
  const [first, second] = document.querySelectorAll<HTMLInputElement>('.request input');
  for (const field of [first, second]) {
    await client.fill(field, field === first ? 'Not now' : 'Good idea');
  }
  // The requests are read again after an answer. This makes that reading fail once, which brings
  // up the button to try again.
  client.world.faults.push({ path: managerfeedback.Users, times: 1, status: 500, delay: 0 });
  await client.click('Reject');
  expect(client.text()).toContain('The enrolment was rejected');
  await client.click('Close');
  await client.click('Try again');
  // The rejected request has gone, so the first field now belongs to the second one, and its
  // remark has outlived the failed reading.
  expect(document.querySelector<HTMLInputElement>('.request input')?.value).toBe('Good idea');
  await client.click('Approve');

  const sent = client.requests
    .filter(({ url }) => url.includes(managerfeedback.Approve))
    .map(({ body }) => body as CatalogueApprovalRecord);
  // A rejection is sent as 0 and an approval as 1, each with the remark from its own row.
  expect(sent.map(({ approve, managerRemark }) => [approve, managerRemark])).toEqual([
    [0, 'Not now'],
    [1, 'Good idea'],
  ]);
  // Only the approval enrols anyone, so the set has a single entry, for the user of the second
  // request.
  expect([...enrolmentsOf(client.tenant)]).toEqual([`${sent[1]?.userID} 112`]);
});

// The number says how often reading the remaining feedback fails. With 0 the list is renewed and
// the item that arrived leaves it; with 1 the old list has to stay as it was.
it.each([0, 1])(
  'lists no feedback on staff that has arrived though nobody said so, and keeps the rest (%i)',
  async (times) => {
    const client = new TestClient({ user: 'manager' });
    await client.open('/b2b/managerfeedback');
    const items = () => [
      ...client.element().querySelectorAll<HTMLElement>('app-feedback-items > ul > li'),
    ];
    const count = items().length;
    // Opens the item at this place, then picks the second option of each select and fills each
    // text area. The events are dispatched by hand, because setting a value from code fires none.
    const write = async (at: number) => {
      items()[at]?.querySelector('button')?.click();
      await client.settle();
      for (const field of items()[at]?.querySelectorAll('select, textarea') ?? []) {
        if (field instanceof HTMLSelectElement) field.selectedIndex = 1;
        else (field as HTMLTextAreaElement).value = 'Careful';
        for (const event of ['input', 'change']) field.dispatchEvent(new Event(event));
      }
      await client.settle();
    };
    // Both items are filled in, but only the one at place 0 is sent; the other shows whether
    // unsent answers are kept.
    await write(1);
    await write(0);
    const lost = { status: 504, delay: 0 };
    const path = feedbackModuleKeys.feedbackFormPost;
    // With `acts` the server stores the feedback although it replies with 504, as the one stored
    // entry below shows.
    client.world.faults.push({ ...lost, path, acts: true, times: 1 });
    client.world.faults.push({ ...lost, path: feedbackModuleKeys.remainingFeedback, times });
    items()[0]?.querySelector<HTMLElement>('form .ant-btn-primary')?.click();
    await client.settle();
    expect(feedbackOf(client.tenant)).toHaveLength(1);
    expect(items()).toHaveLength(times ? count : count - 1);
    expect(client.text().includes('You have already given feedback')).toBe(times === 0);
    // The unsent item has moved up to place 0 if the list was renewed and is still at place 1 if
    // not, so `times` is its index in both cases.
    expect(items()[times]?.querySelector('select')?.selectedIndex).toBe(1);
  },
);

it('shows requests also where the tenant asks for no feedback', async () => {
  const world = newWorld();
  // The settings have to change before the client is created with this world. If there were no
  // tenant, the change would go into a throwaway object.
  Object.assign(world.tenants[0]?.settings ?? {}, { chkFeedBack: 'None' });
  const client = new TestClient({ user: 'manager', world });
  await client.open('/b2b/managerfeedback');
  expect(client.text()).toContain('No feedback on your staff');
  expect(client.text()).toContain('Passwords that last');
  const asked = client.requests.some(({ url }) =>
    url.includes(feedbackModuleKeys.remainingFeedback),
  );
  // An empty list on the page isn't enough: the remaining feedback must not even be requested.
  expect(asked).toBe(false);
});

it.each([
  ['renews the course on the phone, and no other row', false],
  ['thanks though the phone’s list can’t be read', true],
])('%s', async (_, isDamaged) => {
  const device = new TestPhone();
  const client = new TestClient({ user: 'learner', device });
  const learner = client.tenant.accounts[0]?.person.id;
  // The two rows differ only in Ref_UserId, so a change that looked at the course id alone would
  // also hit the other user's row.
  const row = { id: 101, topicId: 11, name: 'Loads', feedback_Form: 'Waits', Active: '1' };
  const courses = [
    { ...row, Ref_UserId: learner },
    { ...row, Ref_UserId: 5 },
  ];
  // A lone brace isn't valid JSON, so it plays a list that can't be parsed.
  const list = isDamaged ? '{' : JSON.stringify({ topics: [], courses });
  device.disk.entries.set('data/courseList.json', list);
  await client.open(formOn(101));
  await answerCourseForm(client);
  await client.click('Send');

  expect(client.text()).toContain('Thank you');
  // The damaged list has no rows to compare, and parsing it below would throw.
  if (isDamaged) return;
  const stored = JSON.parse(device.disk.entries.get('data/courseList.json') ?? '') as {
    courses: { feedback_Form?: string }[];
  };
  // The learner's row has lost its feedback_Form, which reads as undefined, while the row of user
  // 5 still has its text.
  expect(stored.courses.map(({ feedback_Form }) => feedback_Form)).toEqual([undefined, 'Waits']);
});
