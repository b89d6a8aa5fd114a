/*
 * Tests the search from the encoding of the word and the shaping of rows to the page with its
 * tabs, links, errors and timing. The page tests share the `search` helper or repeat its steps:
 * open the page, send a word through `GlobalSearchWrapper`, and wait until the client has settled.
 * Tests of slow or failed replies push a fault for the path first, which then applies to the next
 * request.
 */
import { Router } from '@angular/router';
import { GlobalSearchWrapper } from '#core/global-search-wrapper';
import { Helpers } from '#core/helpers';
import { ModalService } from '#core/modal.service';
import { type FoundStep, searchedWord } from '#protocol/home/search';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { foldPaths, sortByDay } from './found-rows';

const step = (id: number, StepDetails?: string, path = 1): FoundStep => ({
  REF_LP_ID: path,
  LearningPath_Name: `Path ${path}`,
  Ref_Step_ID: id,
  StepDetails,
});

/**
 * Takes a client for tests that need to prepare it before the first request, such as with a fault.
 */
async function search(word: string, client = new TestClient({ user: 'learner' })) {
  await client.open('/b2b/global');
  client.get(GlobalSearchWrapper).search(word);
  await client.settle();
  return client;
}

const tabs = (client: TestClient) =>
  [...client.element().querySelectorAll('app-tabs button')].map(({ textContent }) =>
    textContent.replace(/\s+/g, ' ').trim(),
  );

it('sends a word as bytes, and as UTF-8 only when it needs that', () => {
  // "é" fits into one byte, E9, and isn't sent as the two bytes of UTF-8.
  expect(searchedWord('Café')).toBe('Q2Fm6Q==');
  // This character has no single-byte form, so it is sent as its three UTF-8 bytes, E6 9D 8E.
  expect(searchedWord('李')).toBe('5p2O');
});

it('folds steps into their paths, by the values that hold the word', () => {
  // Besides a plain row, these are details that strict JSON parsing refuses: bare quotes inside a
  // value, "-", a text that is cut off, raw line breaks, and single backslashes with a tab. Step 1
  // comes twice, and step 5 belongs to another path and has no details.
  const rows = [
    step(1, '[{"CourseName":"Cranes","Description":"Say "Crane" twice","Course_Keyword":""}]'),
    step(1, '[{"CourseName":"Cranes again"}]'),
    step(2, '-'),
    step(3, '[{"CourseName":'),
    step(4, '[{"CourseName":"Loads\r\n\tand straps"}]'),
    step(5, undefined, 2),
    step(6, '[{"CourseName":"Tabs","Description":"C:\\yard\t\\crates"}]'),
  ];
  const names = (word: string) =>
    foldPaths(rows, word).map(({ steps }) => steps.map(({ CourseName }) => CourseName));
  // "Cranes again" is missing because step 1 has already matched. The empty second list is path 2,
  // which stays without steps.
  expect(names('crane')).toEqual([['Cranes'], []]);
  // "course" occurs only in names of fields, such as `CourseName`, and these don't count.
  expect(names('course')).toEqual([[], []]);
  expect(names('STRAPS')).toEqual([['Loadsand straps'], []]);
  expect(names('\\crates')).toEqual([['Tabs'], []]);
});

it('puts sessions below their days, earliest first', () => {
  // Mixes day-first dates, a month-first date and a text that is no date. Two sessions share a
  // day, with the later one given first.
  const days = ['02/01/2027 14:00', '15/12/2026', '02/01/2027 09:00', 'soon', '12/25/2026'].map(
    (start) => ({
      TrainingName: start,
      start,
    }),
  );
  // The 09:00 session moves ahead and takes the heading of 2 January, so the 14:00 one has "".
  // "soon" has no time to sort by, comes last and is its own heading.
  expect(sortByDay(days, 'start').map(({ heading, start }) => [heading, start])).toEqual([
    ['Tue, 15 Dec 2026', '15/12/2026'],
    ['Fri, 25 Dec 2026', '12/25/2026'],
    ['Sat, 02 Jan 2027', '02/01/2027 09:00'],
    ['', '02/01/2027 14:00'],
    ['soon', 'soon'],
  ]);
});

it('shows what was found by kind, marks the word, and leads there', async () => {
  const client = await search('crane');
  // The "=" at the end of the Base64 text must arrive as it is, not escaped.
  expect(client.requests.at(-1)?.url).toContain('ObjectsType=ALL&Keyword=Y3JhbmU=');
  expect(tabs(client)).toContain('Documents 3');
  expect(client.element().querySelector('mark')?.textContent.toLowerCase()).toBe('crane');

  await client.click('Assessments');
  const assessment = client.element().querySelector('app-growing-list a');
  expect(assessment?.getAttribute('href')).toMatch(
    /^\/b2b\/assess\/assesslist\/[^/]+\/assessdetails\/./,
  );

  await client.click('Documents');
  await client.click('The gantry');
  expect(client.element().querySelector('dialog img')).not.toBeNull();
  // Looking at a document happens in a dialog, so the chosen tab has to be open still.
  expect(client.element().querySelector('app-tabs .active')?.textContent).toContain('Documents');
});

it('asks for a word, and finds the last one again on the way back', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/global');
  expect(client.text()).toContain('search field above');
  // An empty page mustn't send a request, which would have no word to look for.
  expect(client.requests.some(({ url }) => url.includes('SearchResult'))).toBe(false);
  client.get(GlobalSearchWrapper).search('no such thing');
  await client.settle();
  expect(client.text()).toContain('Nothing found for “no such thing”');
  // Taken before leaving, while the entry still holds the word that the page wrote into its state.
  const left = history.state as Record<string, unknown>;
  await client.open('/b2b/faq');
  // Like "back" in the browser: the router restores the state of the entry.
  await client.get(Router).navigateByUrl('/b2b/global', { state: left });
  await client.settle();
  expect(client.text()).toContain('Nothing found for “no such thing”');
});

it('shows 50 of 2,000, and more on demand', async () => {
  const client = await search('archive');
  const count = () => client.element().querySelectorAll('app-growing-list li').length;
  // The tab counts all results, whereas the list below it holds only the first 50.
  expect(tabs(client)[0]).toBe('Courses 2000');
  expect(count()).toBe(50);
  await client.click('Show more');
  expect(count()).toBe(100);
});

it('says once that a search has failed, and tries again', async () => {
  const client = new TestClient({ user: 'learner' });
  // Fails one request only, so that the later "Try again" gets a proper reply.
  client.world.faults.push({ path: 'v1/GlobalSearch', times: 1, status: 500, delay: 0 });
  await search('crane', client);
  const modal = client.get(ModalService);
  expect(modal.latest()).toBeDefined();
  modal.close();
  await client.settle();
  // A second message for the same error would show up here, after the first is closed.
  expect(modal.latest()).toBeUndefined();
  await client.click('Try again');
  expect(tabs(client)).toContain('Documents 3');
});

it('drops the reply to an earlier word', async () => {
  const client = await search('crane');
  // Holds back the reply to "fire" by 100 ms, so that the one to "radio" can overtake it.
  client.world.faults.push({ path: 'v1/GlobalSearch', times: 1, status: 200, delay: 100 });
  client.get(GlobalSearchWrapper).search('fire');
  // Gives the request for "fire" time to start; without the pause the two searches could merge
  // into one.
  await new Promise((resolve) => setTimeout(resolve, 20));
  client.get(GlobalSearchWrapper).search('radio');
  await client.settle();
  // Waits beyond the 100 ms, since the check would prove nothing before the late reply has had its
  // chance to replace the results.
  await new Promise((resolve) => setTimeout(resolve, 150));
  await client.settle();
  expect(client.element().querySelector('mark')?.textContent.toLowerCase()).toBe('radio');
});

it('shows the loader over the earlier results when new ones take long', async () => {
  const client = await search('crane');
  const loader = vi.spyOn(Helpers, 'setLoading');
  client.world.faults.push({ path: 'v1/GlobalSearch', times: 1, status: 200, delay: 3000 });
  // Set up after the first search has settled and before the second begins, whose one-second timer
  // has to be a fake one. Only the two timeout functions are replaced.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  client.get(GlobalSearchWrapper).search('radio');
  // At 900 ms the delay of 1000 ms isn't over yet; the next step, to 1100 ms, passes it.
  await vi.advanceTimersByTimeAsync(900);
  expect(loader).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(200);
  expect(loader.mock.lastCall).toEqual([true, true]);
  expect(client.element().querySelector('mark')?.textContent.toLowerCase()).toBe('crane');
  // Reaches 4100 ms, past the reply's delay of 3000 ms, so loading ends and the cleanup hides the
  // loader.
  await vi.advanceTimersByTimeAsync(3000);
  expect(loader.mock.lastCall).toEqual([false]);
});

it('opens on the portal’s phones also courses that the customer doesn’t have', async () => {
  const device = new TestPhone();
  const client = new TestClient({ tenant: 'b2c', user: 'learner', device, rough: false });
  await client.open('/b2c/globalsearch');
  client.get(GlobalSearchWrapper).search('passwords');
  await client.settle();
  await client.click('Passwords that last');
  expect(location.pathname).toContain('/elearn/courses/');
  expect(client.text()).toContain('enrol if you like');
  // The course isn't assigned, and its ID is left in the storage for the course page.
  expect(localStorage.getItem('unassingedCourse')).toBe('111');
  // With this value, "Start" would enrol the learner in the whole path.
  expect(localStorage.getItem('launchedFromLP')).toBeNull();
});

it('finds on the portal the paths that open on their own page', async () => {
  const client = new TestClient({ tenant: 'b2c', user: 'learner' });
  await client.open('/b2c/globalsearch');
  client.get(GlobalSearchWrapper).search('ropes');
  await client.settle();
  // Collects every mark, since the first one on the page needn't be the name of the path.
  const marks = [...client.element().querySelectorAll('mark')];
  expect(marks.map(({ textContent }) => textContent)).toContain('Ropes');
});
