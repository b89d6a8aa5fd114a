/*
 * Tests the list of batches through the whole app: a client opens an entry as an admin, clicks and
 * types as a user would, and talks to a demo server. The tests then look at the text on the page,
 * at the requests that were sent or at the server's own data. Faults are pushed to
 * `client.world.faults` just before the step that should meet them, since they are used up by the
 * next requests to their path. The last two tests call `actionLines` and `sessionSheet` directly.
 */
import { firstValueFrom, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { newFilter } from '#data/reports/saved-answers';
import { ReportService } from '#data/reports/report.service';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { mastersOf } from '#demo-server/subjects/users/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { reportTeamPerformance } from '#protocol/reports/paths';
import { TestClient } from '#testing/test-client';
import { TrainingBatchSearchService } from '../training-batch-search.service';
import { actionLines } from './action-lines';
import { sessionSheet } from './session-sheet';

/**
 * Gives the query of each quick search so far, oldest first, as a plain object. Searches by report
 * filters go to another path and don't count here.
 */
const searches = (client: TestClient) =>
  client.requests
    .filter(({ method, url }) => method === 'GET' && url.includes(`${paths.trainigList}?`))
    .map(({ url }) => Object.fromEntries(new URL(url).searchParams));

async function openList() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/addmodifytraining');
  return client;
}

// The search with only a first day and the one with the days reversed both send nothing, so the
// list of requests is still empty after two clicks. The same day at both ends is a valid period.
it('searches by what was chosen, and not by days that make no sense', async () => {
  const client = await openList();
  const put = async (side: number, day: string) => {
    const field = client.element().querySelectorAll('app-day-input')[side]?.querySelector('input');
    await client.fill(field, day);
  };
  await put(0, '2026-03-09');
  await client.click('Search');
  await put(1, '2026-03-01');
  await client.click('Search');
  expect(client.get(AlertService).latest()?.text).toBe('TRAININGFROMCANTGRATETO');
  expect(searches(client)).toEqual([]);
  await put(1, '2026-03-09');
  // Expired is chosen before Available, yet the request must name them in the fixed order of
  // `batchStatuses`.
  await client.choose('search-statuses', 'Expired');
  await client.tick('Available');
  await client.click('Search');
  expect(searches(client)).toEqual([
    {
      DomainID: '20184',
      MasterIDs: '0',
      CategoryIDs: '0',
      TrainingIDs: '0',
      VenueIDs: '0',
      SearchBy: 'USERCODE',
      TrainerCodeOrName: '0',
      TrainingType: '0',
      AssessIDs: '0',
      AssessSequence: '0',
      BatchID: '0',
      BatchStatus: 'Available,Expired',
      FrmDate: '2026/03/09',
      ToDate: '2026/03/09',
      IsMandatory: 'ALL',
      TrainingBatchType: 'ALL',
    },
  ]);
});

// The fault is pushed after the question has opened and before it is confirmed, so that it meets
// the request for feedback.
it.each([
  [403, 'Your account has no rights for it'],
  [404, 'This can’t be found'],
])('says why nobody was asked for feedback after a %i', async (status, text) => {
  const client = await openList();
  await client.click('Search');
  document.querySelector<HTMLElement>('button[title="Ask for feedback"]')?.click();
  await client.settle();
  client.world.faults.push({ path: paths.initiateFeedback, times: 1, status, delay: 0 });
  document.querySelector<HTMLElement>('dialog[open] .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain(text);
});

// The names are removed from the server's own objects before the page opens, so the page loads its
// masters without them.
it('searches though the service names no master', async () => {
  const client = new TestClient({ user: 'admin' });
  for (const master of mastersOf(client.tenant)) Object.assign(master, { KeyName: null });
  await client.openEntry('classroomtraining/addmodifytraining');
  await client.click('Search');
  expect(client.element().querySelectorAll('tbody tr').length).toBeGreaterThan(1);
});

// Three searches are expected with the same master: the first, its repetition on the way back from
// the editor, and the one clicked while the list of masters is missing.
it('still searches by the ticked city when its list fails on the way back', async () => {
  const client = await openList();
  await client.tick('City');
  await client.tick('Rotterdam');
  await client.click('Search');
  await client.click('B-12');
  client.world.faults.push({
    path: reportTeamPerformance.getMaster,
    times: 3,
    status: 500,
    delay: 0,
  });
  await client.click('Cancel');
  await client.click('Search');
  const [first, ...later] = searches(client).map(({ MasterIDs }) => MasterIDs);
  expect(first).not.toBe('0');
  expect(later).toEqual([first, first]);
});

// Follows ticks through a search that fails, a search that leaves a ticked batch out, and a
// deletion whose answer gets lost.
it('acts on ticked batches that another search has left out, and keeps rows when one fails', async () => {
  const client = await openList();
  await client.click('Search');
  await client.click('Deactivate');
  expect(client.text()).toContain('Choose the training first.');
  await client.tick('B-12');
  await client.type('Batch ID', 'B-9');
  // The failed search must leave the old rows in place; they go when the second try succeeds.
  client.world.faults.push({ path: paths.trainigList, times: 1, status: 500, delay: 0 });
  await client.click('Search');
  expect(client.text()).toContain('Lashing loads');
  await client.click('Try again');
  expect(client.text()).not.toContain('Lashing loads');
  expect(client.text()).toContain('Ticked, but not in this list: 1');
  await client.tick('Crane signals');
  await client.click('Deactivate');
  // B-12 is no longer in the list but still ticked, so the action must reach it as well as B-9.
  const off = batchesOf(client.tenant).filter(({ id, isOff }) => isOff && id !== 19);
  expect(off.map(({ id }) => id)).toEqual([12, 9]);
  expect(client.text()).toContain('Training batch deactivated successfully');
  expect(client.text()).not.toContain('not in this list');

  await client.tick('Crane signals');
  const path = paths.deleteActiveDeactive;
  // With `acts` the server carries out the deletion and still answers 504. The list must therefore
  // be asked for again after the error, and it comes back empty.
  client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Delete');
  client.element().querySelector<HTMLElement>('app-question .ant-btn-primary')?.click();
  await client.settle();
  expect(client.element().querySelectorAll('tbody tr')).toHaveLength(0);
  expect(client.text()).not.toContain('not in this list');
  // The question stays open after the failure, so its button can be clicked again. This time the
  // server answers that the batch is gone.
  client.element().querySelector<HTMLElement>('app-question .ant-btn-primary')?.click();
  await client.settle();
  expect(client.text()).toContain('B-9 was deleted before');
});

// The tick of B-9 falls into the 50 ms in which the activation of B-12 is under way. Only the
// batches that were sent may lose their tick.
it('keeps the tick of a batch that was chosen while another one was being activated', async () => {
  const client = await openList();
  await client.click('Search');
  const box = (name: string) =>
    client.element().querySelector<HTMLInputElement>(`tbody input[aria-label="${name}"]`);
  box('B-12')?.click();
  await client.settle();
  client.world.faults.push({ path: paths.deleteActiveDeactive, times: 1, status: 200, delay: 50 });
  // Not awaited yet, since the next click has to happen before the answer.
  const activation = client.click('Activate');
  box('B-9')?.click();
  await activation;
  expect(['B-12', 'B-9'].map((name) => box(name)?.checked)).toEqual([false, true]);
});

// Two filters are saved for different reports, and only the one for this list's report may be
// offered.
it('repeats the search by a saved filter of the report after an action', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('searchtraining');
  const save = (reportName: string, userFilterName: string, filedValue: string) => {
    const field = { filedId: 0, filedName: 'BatchName', filedFlag: true, isMasterData: true };
    const userFilterFiled = [{ ...field, filedValue }];
    const filter = { ...newFilter, reportName, userFilterName, userFilterFiled };
    return firstValueFrom(client.get(ReportService).postUserFilter(filter));
  };
  await save('COURSEINDIVIDUALREPORT', 'Cranes', 'crane');
  await save('CLASSROOMTRAININGINDIVIDUALREPORT', 'Loads', 'lashing');
  await client.openEntry('classroomtraining/addmodifytraining');
  await client.click('Report filters');
  expect(client.text()).not.toContain('Cranes');
  await client.choose('saved-filter', 'Loads');
  const form = client
    .element()
    .querySelector<HTMLElement>('app-formbuilder .filter-actions button');
  form?.click();
  await client.settle();
  await client.tick('B-12');
  await client.click('Deactivate');
  const sent = client.requests.filter(({ url }) => url.endsWith(paths.filtersTrainingList));
  // One request comes from the search and one from its repetition after the action. Their bodies
  // must be equal, and no quick search may be sent instead.
  expect(sent).toHaveLength(2);
  expect(sent[1]?.body).toEqual(sent[0]?.body);
  expect(sent[0]?.body).toMatchObject({ BatchName: 'lashing', TrainingSessionFrom: 0, Agenda: '' });
  expect(searches(client)).toEqual([]);
});

// A reply of null must not empty the list: the rows of the first search and the tick stay.
it('leaves the picker’s batches alone when a search has no reply', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('searchtraining');
  await client.click('Search');
  await client.tick('B-100');
  const search = vi.spyOn(client.get(TrainingBatchSearchService), 'getBatchList');
  search.mockReturnValueOnce(of(null));
  await client.click('Search');
  expect(search).toHaveBeenCalledOnce();
  expect(client.text()).toContain('B-102');
  expect(client.text()).toContain('1 ticked');
});

it('says where the codes of a batch have failed', async () => {
  const client = await openList();
  const failed = vi.spyOn(client.get(GlobalErrorHandler), 'logError');
  await client.click('Search');
  client.world.faults.push({ path: paths.sessionDetails, times: 1, status: 500, delay: 0 });
  client.element().querySelector<HTMLElement>('[aria-label^="Session code"]')?.click();
  await client.settle();
  // The first argument is the error itself; the others name the place in which it happened.
  expect(failed.mock.lastCall?.slice(1)).toEqual([
    'Search Classroom Training',
    'TrainingListComponent',
    'getTrainningSessionData',
  ]);
});

// Both actions meet a batch that the server no longer has, and both must lead to a fresh list.
it.each(['Session code', 'Ask for feedback'])(
  'lists a deleted training no more after “%s”',
  async (action) => {
    const client = await openList();
    await client.click('Search');
    expect(client.text()).toContain('Radio discipline');
    const batches = batchesOf(client.tenant);
    // Empties the array in place, so the demo server loses its batches while the page still shows
    // them.
    batches.splice(0, batches.length);
    client.element().querySelector<HTMLElement>(`[aria-label^="${action}"]`)?.click();
    await client.settle();
    document.querySelector<HTMLElement>('[role=alertdialog] .ant-btn-primary')?.click();
    await client.settle();
    expect(client.text()).toContain('This can’t be found');
    expect(client.text()).not.toContain('Radio discipline');
  },
);

// Successes with the same text merge into one line, refusals are kept one by one, and a response
// of null gives no line.
it('tells the same success once, and each refusal', () => {
  const reply = ['1 success', 'no', '1 success', 'no', null].map((response) => ({ response }));
  expect(actionLines(reply).map(({ text }) => text)).toEqual(['1 success', 'no', 'no']);
});

// B-1 has no sessions and so no row. Two head rows and the two sessions of B-2 make four.
it('puts a batch beside all of its sessions', () => {
  const session = (sessionName: string) => ({ sessionName, sessionStartDate: '2026-03-09' });
  const { data } = sessionSheet([
    { TrainingBatchID: 1, BatchID: 'B-1', batchTiming: [] },
    {
      TrainingBatchID: 2,
      BatchID: 'B-2',
      CategoryName: 'Safety',
      batchTiming: [session('a'), session('b')],
    },
  ]);
  expect(data).toHaveLength(4);
  expect(data[2]?.[0]).toMatchObject({ value: 'B-2', rowSpan: 2 });
  // The second session has null where the batch's cells from the row above reach down.
  expect(data[3]?.slice(0, 3)).toEqual([null, null, { value: 'b' }]);
});
