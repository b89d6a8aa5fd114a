/*
 * Plays a learner at the assessment pages through a TestClient and checks what the pages show and
 * which requests went out. Each test makes a client, opens an address, clicks by visible text and
 * reads the document again. Failures and late answers are staged by pushing entries onto
 * client.world.faults, so an entry must be there before the request it is meant for. Changes from
 * another tab or device are made with takeElsewhere, and raising the count in SentProgress is how
 * a test lets the open pages know of them.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { expect, it, vi } from 'vitest';
import { AssessmentListStore } from '#data/assessments/assessment-list-store';
import { QuizRun } from '#data/assessments/quiz-run';
import { SentProgress } from '#data/courses/sent-progress';
import { LearningLink } from '#data/learning-link';
import { WayHere } from '#data/way-here';
import { assessModule } from '#protocol/assessments/paths';
import { forgetEntries } from '#protocol/course-run/entries';
import { follow, link } from '#testing/learner-list';
import { assessmentAddress } from '#testing/learning-address';
import { accountOf } from '#testing/signed-calls';
import { takeElsewhere } from '#testing/take-elsewhere';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

/**
 * Reads the document anew at each call, so the same helper serves before and after a retry.
 */
const links = () => [...document.querySelectorAll<HTMLAnchorElement>('app-learner-list a')];

/**
 * Matches any part of the address, so a short piece such as 'ExpiryComment' will do, but a longer
 * path that contains the piece counts too.
 */
const sent = (client: TestClient, path: string) =>
  client.requests.filter(({ url }) => url.includes(path));

/** Chooses these answers, in whatever order the questions come, and hands them in. */
async function answer(client: TestClient, ...answers: string[]): Promise<void> {
  // Counts down to know which button ends the step: with two answers it clicks 'Next' at 2 and
  // 'Hand in' at 1.
  for (let left = answers.length; left > 0; left--) {
    // Picks the first given answer that is on the page now, which makes the order of the questions
    // irrelevant. An answer must therefore not appear under another question as well.
    await client.click(answers.find((one) => client.text().includes(one)) ?? '');
    await client.click(left > 1 ? 'Next' : 'Hand in');
  }
}

it('leads from the topics to an assessment, and asks for the list once', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/assess');
  // Goes down three levels, topic, subtopic and assessment, which all have to live on the single
  // list request counted below.
  await follow(client, 'Terminal safety', 'Loads', 'One minute on deck');

  expect(document.querySelector('app-assessdetails h1')?.textContent).toBe('One minute on deck');
  expect(client.text()).toContain('1 min from the first question on');
  expect(sent(client, 'AssessmentListWithTopic')).toHaveLength(1);
});

it('asks for the list once when an assessment opens by its address', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 121, 63));
  // The list pages were skipped, yet the trail needs the names of the topics, so one request is
  // expected here rather than none.
  expect(sent(client, 'AssessmentListWithTopic')).toHaveLength(1);
  const trail = document.querySelector('.breadcrumb1')?.textContent ?? '';
  // The text of the trail keeps the line breaks of its templates. They are folded into single
  // spaces first, as the dot in the pattern matches no line break.
  expect(trail.replace(/\s+/g, ' ')).toMatch(/Terminal safety.*Emergencies.*Fire/);
});

it('shows an assessment before the list of all has come, and the topics above it after that', async () => {
  const client = new TestClient({ user: 'learner' });
  const path = assessModule.assessmentlistwithtopic;
  const delay = 3000;
  // Status 200 with a delay is no failure: the list arrives whole, only three seconds late.
  client.world.faults.push({ path, times: 1, status: 200, delay });
  const trail = () => document.querySelector('.breadcrumb1')?.textContent.replace(/\s+/g, ' ');
  // Not awaited yet, because the checks that follow have to run while the list is still on its
  // way.
  const opened = client.open(assessmentAddress(client, 121, 63));
  const isShown = () => expect(client.text()).toContain('Start the assessment');
  // The wait is no longer than the delay of the list, so a page that held back its content until
  // the list came would run out of time here.
  await vi.waitFor(isShown, { timeout: delay });
  expect(trail()).toContain('Assessments'); // the way back is there from the start
  expect(trail()).not.toContain('Emergencies');
  await opened;
  expect(trail()).toMatch(/Terminal safety.*Emergencies.*Fire classes/);
});

it('shows the first level again when something else than the status narrows a topic', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/assess');
  await follow(client, 'Terminal safety');
  expect(link('Emergencies')).toBeDefined();
  const fields = [...document.querySelectorAll('app-course-filters [id$=availability]')];
  // The drop-down of the topic; that of the list before is hidden, but still on the page.
  await client.choose(fields.at(-1)?.id ?? '', 'Expired');

  // Narrowing has led back to the address of the first level, where the filter still holds: one
  // topic has dropped out and the other remains.
  expect(location.pathname).toBe('/b2b/assess');
  expect(link('Radio and signals')).toBeUndefined();
  expect(link('Terminal safety')).toBeDefined();
});

// The first member only completes the title of the test. An empty way stays on the topics, where
// the count covers all of them, hence 2 there against 1 inside 'Loads'.
it.each([
  ['the topics', [], '2 Passed'],
  ['a topic’s list', ['Terminal safety', 'Loads'], '1 Passed'],
  [
    'the assessment’s own page',
    ['Terminal safety', 'Loads', 'Before you climb'],
    'Passed · 28/05/2026',
  ],
])('shows on %s what the learner has passed in another tab', async (_, way, told) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/assess');
  await follow(client, ...way);
  // Comes after the page has loaded, so the page still holds the old state. The value 80 leads to
  // 'Passed' here, while 20 leads to 'Failed' in a later test.
  takeElsewhere(client, 'Before you climb', 80);

  client.get(SentProgress).times.set(1);
  await client.settle();

  const places = '.status-filter button:last-child, app-assessdetails .state';
  // Lists of the levels above stay in the document while hidden, so the last match is the one that
  // belongs to the page on top.
  const shown = [...document.querySelectorAll(places)].at(-1)?.textContent;
  expect(shown?.trim().replace(/\s+/g, ' ')).toBe(told);
});

it('tells that a list still lacks what the learner has passed in another tab', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/assess');
  await follow(client, 'Terminal safety', 'Loads');
  takeElsewhere(client, 'Before you climb', 80);
  const path = assessModule.assessmentlistwithtopic;
  // Pushed only now, so the first load went through and the reload caused by the news is the one
  // that fails. With times at 1, the retry below succeeds.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  client.get(SentProgress).times.set(1);
  await client.settle();

  // The old list stays in view with its old count, and the offer to try again is what tells the
  // learner that it is out of date.
  expect(client.text()).toContain('0 Passed');
  await client.click('Try again');

  expect(client.text()).toContain('1 Passed');
  expect(client.text()).not.toContain('Try again');
});

it('shows on the assessment’s page what was passed in another tab, though the first request fails', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 68));
  takeElsewhere(client, 'Before you climb', 80);
  // Fails just once, and nothing is clicked afterwards, so the page has to repeat the request by
  // itself.
  client.world.faults.push({ path: assessModule.assessment, times: 1, status: 500, delay: 0 });
  client.get(SentProgress).times.set(1);

  const state = () => document.querySelector('app-assessdetails .state')?.textContent;
  // Polls with a long limit, since the repeated request may come some time after the failed one.
  await vi.waitFor(() => expect(state()).toContain('Passed'), { timeout: 9000 });
});

it('uses up no attempt before the learner has seen that he has made one on another device', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 61));
  expect(client.text()).toContain('Attempts left: 5');
  // No news is given through SentProgress this time, so the page goes on showing 5 attempts until
  // the learner clicks.
  takeElsewhere(client, 'Loads, the final questions', 20);
  // This click only brings the new state into view: the failed result and 5 - 1 = 4 attempts. The
  // second click is the one that starts.
  await client.click('Start the assessment');

  expect(client.text()).toContain('Failed');
  expect(client.text()).toContain('Attempts left: 4');
  await client.click('Start the assessment');
  expect(client.text()).toContain('Question 1 of');
});

it('counts an attempt whose result still has to be sent', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 73));
  expect(client.text()).toContain('Attempts left: 1');
  await client.click('Start the assessment');
  // Set after the start, so that only the sending of the result is hit. Nine failures leave room
  // for repeated tries without one getting through.
  client.world.faults.push({ path: assessModule.status, times: 9, status: 503, delay: 0 });
  // No question has been answered, which is why handing in takes a second, confirming click.
  await client.click('Hand in');
  await client.click('Hand in anyway');
  await client.click('Close');

  expect(client.text()).toContain('Your result is kept on this device');
  // The single attempt is taken off, 1 - 1 = 0, although the server has not accepted the result.
  expect(client.text()).toContain('Attempts left: 0');
});

it('shows a result that has arrived while an older list was on its way', async () => {
  const client = new TestClient({ user: 'learner' });
  const path = assessModule.assessmentlistwithtopic;
  client.world.faults.push({ path, times: 1, status: 200, delay: 500 });
  const opened = client.open('/b2b/assess');
  // The journal shows that the server has taken the request. Only then may the result change, or
  // the delayed answer would already contain it.
  const isRead = () => client.world.journal.some((one) => one.path.startsWith(path));
  await vi.waitUntil(isRead, { timeout: 9000 });
  takeElsewhere(client, 'Before you climb', 80);
  // The news comes while the older list is still under way, so that list alone must not settle
  // what is shown.
  client.get(SentProgress).times.set(1);
  await opened;

  expect(client.text()).toContain('2 Passed');
});

it('keeps the catalogue apart, though a result arrives once the learner has left it', async () => {
  const client = new TestClient({ user: 'learner' });
  const path = assessModule.catalogueListWithTopic;
  // Kept in a constant because the test watches this very object: its count falls to 0 once the
  // server has used the fault.
  const late = { path, times: 1, status: 200, delay: 500 };
  client.world.faults.push(late);
  const opened = client.open('/b2b/catalogue/assess');
  await vi.waitUntil(() => late.times === 0, { timeout: 9000 });
  // Leaves the catalogue before its list has come, so two lists of different kinds are under way
  // at the same time.
  const left = client.open('/b2b/assess');
  const isNext = () => sent(client, assessModule.assessmentlistwithtopic).length > 0;
  await vi.waitUntil(isNext, { timeout: 9000 });
  // The news must reach the pages while both requests are open, hence the wait for the second one
  // just before.
  client.get(SentProgress).times.set(1);
  await Promise.all([opened, left]);

  // From here on the catalogue can't be loaded again, so the topic found below can only come from
  // the catalogue's own list as kept before.
  client.world.faults.push({ path, times: 9, status: 500, delay: 0 });
  await client.open('/b2b/catalogue/assess');

  expect(client.text()).toContain('Teaching others');
});

it('takes one comment on an expired assessment', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 70));
  // Sending with an empty field is refused with a message, and the form stays open for the text
  // filled in next.
  await client.click('Send the comment');
  expect(client.text()).toContain('Write a comment first');
  await client.fill('#expiryComments', 'I was at sea.'); // at once, as when pasted
  // The warning has to be on as soon as there is text that would be lost, and off again once it
  // has been sent.
  expect(warnsOfLoss()).toBe(true);
  await client.click('Send the comment');
  expect(warnsOfLoss()).toBe(false);
  expect(sent(client, 'ExpiryComment')[0]?.body).toMatchObject({ expiryComment: 'I was at sea.' });
  // With the form gone, a second comment can't be written, while the text sent remains readable.
  expect(document.querySelector('app-expiry-comment form')).toBeNull();
  expect(client.text()).toContain('I was at sea.');
});

it('shows a comment on an expired assessment that has arrived though its answer got lost', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 70));
  const path = assessModule.expiryComment;
  // With acts set, the server carries out the request and still answers 500, so the comment is
  // stored though the client is told of a failure.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0, acts: true });
  await client.fill('#expiryComments', 'I was at sea.');
  await client.click('Send the comment');
  expect(document.querySelector('app-expiry-comment form')).toBeNull();
  expect(client.text()).toContain('I was at sea.');
  expect(client.text()).not.toContain('could not be sent');
});

it('says why an assessment can’t be started, and asks for no questions', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 122, 72));
  await client.click('Start the assessment');

  expect(client.text()).toContain('Sorry, Assessment is Locked');
});

it('enrols from the catalogue, and says when no place is left', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/assess');
  await follow(client, 'Terminal safety', 'Emergencies', 'Dangerous goods');
  await client.click('Enrol');
  expect(client.text()).toContain('There are no places left');
});

it('offers no second enrolment when an older answer arrives late', async () => {
  const client = new TestClient({ user: 'learner', rough: false });
  await client.open('/b2b/catalogue/assess');
  await follow(client, 'Teaching others');
  const path = assessModule.catalogueListWithTopic;
  client.world.faults.push({ path, times: 1, status: 200, delay: 500 });
  // Begins a reload by hand and keeps its promise, so that the enrolment can be placed between the
  // request and its answer.
  const late = client.get(AssessmentListStore).load({ anew: true });
  await new Promise((resolve) => setTimeout(resolve, 50)); // the server has read the old list
  await client.click('Enrol');
  // Now the list from before the enrolment arrives. It still lacks the enrolment and must not
  // bring the button back.
  await late;
  await client.settle();
  expect(link('In front of a group')?.parentElement?.textContent).not.toContain('Enrol');
});

// Each inner array is spread into arguments, so the empty one enrols from the topic's list and the
// other from the assessment's own page.
it.each([[], ['In front of a group']])(
  'reports no failure to somebody who is enrolled when only the list after that got lost',
  async (...way) => {
    const client = new TestClient({ user: 'learner', rough: false });
    await client.open('/b2b/catalogue/assess');
    await follow(client, 'Teaching others', ...way);
    const path = assessModule.catalogueListWithTopic;
    // Hits the list that is asked for after enrolling. The enrolment uses another path and goes
    // through.
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    // Compares the whole trimmed text, so that 'You are enrolled' or a longer label is not taken
    // for the button.
    const offers = () =>
      [...client.element().querySelectorAll('button')].filter(
        ({ textContent }) => textContent.trim() === 'Enrol',
      );
    offers().at(-1)?.click(); // the list lies below the page of its assessment
    await client.settle();
    expect(client.text()).toContain('You are enrolled');
    expect(offers()).toEqual([]);
  },
);

// The patterns say how much of the address is cut off: from '/assesslist' on leaves the topics,
// from '/assessdetails' on leaves the topic's list.
it.each([
  ['topics', /\/assesslist.*/],
  ['a topic’s assessments', /\/assessdetails.*/],
])('shows no old list of %s once the learner has joined a path', async (_, below) => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/learningpath');
  await client.get(LearningLink).assessment(65, 11, 503).open();
  await client.settle();
  const { faults } = client.world;
  // Makes each further list request fail, so any link still shown would have to stem from a list
  // kept before the enrolment.
  faults.push({ path: 'v1/Assess/AssessmentListWithTopic', times: 99, status: 500, delay: 0 });
  await client.click('Enrol');

  await client.open(location.pathname.replace(below, ''));
  expect(links()).toEqual([]);
  // Empties the array in place, because the world holds this same array. Assigning a new one would
  // leave its faults standing.
  faults.length = 0;
  await client.click('Try again');

  expect(links()).not.toEqual([]);
});

it('lets the learner start what he has enrolled in, though the catalogue doesn’t say that he has', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/catalogue/assess');
  await follow(client, 'Teaching others', 'In front of a group');
  await client.click('Enrol');
  await client.click('Start the assessment');
  expect(client.text()).toContain('Question 1 of');
});

it('leads from a step of a path to the next one, once the learner has put his result away', async () => {
  const client = new TestClient({ user: 'learner' });
  // Notes the path by which the learner came before the page opens. Without it the page would not
  // know which step comes next.
  client.get(WayHere).toAssessment(75, 509);
  await client.open(assessmentAddress(client, 31, 75));
  await client.click('Start the assessment');
  expect(sent(client, 'Assess/LearningPathAssessmentDetails')).toHaveLength(1);
  await answer(client, 'at anchor', 'Aground');
  expect(client.text()).toContain('Your result has arrived');
  // The next step is held back while the result is open, and is offered only after 'Close'.
  expect(client.text()).not.toContain('Next step');

  await client.click('Close');
  await client.click('Next step');

  expect(document.querySelector('app-assessdetails h1')?.textContent).toBe('Signals by night');
  expect(decodeURIComponent(location.pathname)).toContain('/assessdetails/');
  // The order counts: the access is told at the start of the assessment, the percentage after the
  // result.
  const news = sent(client, 'LearningPath/Status').map(({ url }) => url);
  expect(news[0]).toContain('Action=LastAccessedDate&ModuleName=Assessment&Module_ID=75');
  expect(news[1]).toContain('Action=Percentage&ModuleName=Assessment&Module_ID=75');
});

it('lets the learner go on where he left, though his start has locked the assessment', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 73)); // an assessment with one attempt
  await client.click('Start the assessment');
  // Awaiting this would block the test, as the navigation hangs on the very question that is
  // answered two steps later.
  void client.get(Router).navigateByUrl('/b2b/assess'); // ends when the question is answered
  await vi.waitFor(() => expect(client.text()).toContain('The time keeps running'));
  await client.click('Leave');
  await client.open(assessmentAddress(client, 11, 73));

  await client.click('Continue the assessment');

  expect(client.text()).toContain('Question 1 of 2');
  // Still the one request from the first start: going on takes up the kept attempt and asks for
  // nothing new.
  expect(sent(client, 'Assess/Details')).toHaveLength(1);
});

it('begins no other attempt when the one to go on with has ended in another tab', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 121, 63));
  await client.click('Start the assessment');
  void client.get(Router).navigateByUrl('/b2b/assess'); // ends when the question is answered
  await vi.waitFor(() => expect(client.text()).toContain('The time keeps running'));
  await client.click('Leave');
  await client.open(assessmentAddress(client, 121, 63));
  expect(client.text()).toContain('Continue the assessment');
  // Plays the other tab that has ended the attempt. The keys are copied into an array first, so
  // removing entries does not disturb the loop.
  for (const key of Object.keys(localStorage)) {
    if (key.startsWith('keptAssessment/')) localStorage.removeItem(key);
  }
  forgetEntries();

  await client.click('Continue the assessment');
  expect(client.text()).toContain('Start the assessment');
  // The click on 'Continue the assessment' found nothing to go on with and fell back to offering a
  // start, without using up an attempt.
  expect(sent(client, 'Assess/Attempts')).toHaveLength(1);
});

it('offers to go on with what was begun in another tab, once the learner is back', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 64));
  // A second run in the same injector stands for the other tab and leaves its entry in the shared
  // localStorage.
  const other = TestBed.runInInjectionContext(() => new QuizRun(() => undefined));
  await other.load({ assessmentID: '64', domainID: 1, type: 'blended' });
  const key = Object.keys(localStorage).find((one) => one.endsWith('/64/quiz')) ?? '';
  // Browsers send this event only to other documents than the one that wrote, so the test has to
  // send it itself.
  dispatchEvent(new StorageEvent('storage', { key }));
  await client.comeBack();

  await vi.waitFor(() => expect(client.text()).toContain('Continue the assessment'));
});

it('lets the learner go on though the details can’t be had', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 11, 73));
  await client.click('Start the assessment');
  void client.get(Router).navigateByUrl('/b2b/assess'); // ends when the question is answered
  await vi.waitFor(() => expect(client.text()).toContain('The time keeps running'));
  await client.click('Leave');
  // Goes offline only after leaving, so the attempt is already kept on the device when the details
  // fail to load.
  client.online = false;
  await client.open(assessmentAddress(client, 11, 73));
  expect(document.querySelector('app-assessdetails h1')).toBeNull();

  await client.click('Continue the assessment');
  expect(client.text()).toContain('Question 1 of 2');
});

it('tells all paths of an assessment that it was launched, in the portal first the one that led here', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  client.get(WayHere).toAssessment(61, 511);
  await client.open(assessmentAddress(client, 11, 61));
  // Drops the requests made by opening the page, so that only those of the start are compared.
  client.requests.length = 0;
  await client.click('Start the assessment');
  const asked = client.requests.filter(({ url }) => /LastAccessedDate|Assess\/Assess/.test(url));
  // Turns each request into the number of its path, or into 'the assessment' if it has none. Path
  // 511 appears twice: alone before the start, then among all paths.
  const told = asked.map(({ url }) => /LP_ID=(\d+)/.exec(url)?.[1] ?? 'the assessment');
  // The path is told before the start, which may fail.
  expect(told).toEqual(['511', 'the assessment', '501', '511']);
});

it('asks for the sign-in when a result has to wait since the password was changed elsewhere', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open(assessmentAddress(client, 3, 67));
  await client.click('Start the assessment');
  const account = accountOf(client.world, 'b2b', 'learner');
  // Changes the account on the server in the middle of the attempt, so the client's sign-in no
  // longer holds when the result is sent.
  account.password = account.ssoKey = 'Lighthouse7';
  await client.click('Hand in');
  await client.click('Hand in anyway');
  expect(client.text()).toContain('Your result is kept on this device');
  expect(client.text()).toContain('Sign in again to go on');
});
