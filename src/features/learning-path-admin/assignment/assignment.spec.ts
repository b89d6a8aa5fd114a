/*
 * Drives the pages that assign learning through a test client and a demo server's world, and
 * checks both the text on the page and the request bodies that were sent. Each test begins with
 * openPage, whose helpers are bound to the one client it has made. Refusals and delays are
 * arranged by pushing entries into the world's faults, and data is deleted behind the page's back
 * through the client's tenant. An empty list of sent bodies shows that the page held a request
 * back.
 */
import { TestBed } from '@angular/core/testing';
import { dayText } from '#protocol/dates';
import { inDays, slashDay } from '#demo-server/days';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { groupsOf } from '#demo-server/subjects/learning-path-admin/group-store';
import type { Tenant } from '#demo-server/world';
import { AdminLearningPath, learningIntervention } from '#protocol/learning-path-admin/paths';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

async function openPage(address: string) {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  // Looks the element up anew on each call, so a part of the page that was rendered again in the
  // meantime is found in its present form.
  const within = (selector: string) => client.element().querySelector<HTMLElement>(selector);
  const press = async (selector: string) => {
    // A selector that matches nothing is passed over without an error, so a wrong one shows only
    // in a later expectation.
    within(selector)?.click();
    await client.settle();
  };
  const enter = async (selector: string, text: string) => {
    const field = within(selector) as HTMLInputElement;
    await client.fill(field, text);
  };
  /** Ticks boxes of the list only, since other parts of the page have the same texts. */
  const pick = async (...texts: string[]) => {
    for (const text of texts) {
      const labels = [...client.element().querySelectorAll('#only-two label')];
      // Compares the whole trimmed text, so a label that merely contains the words isn't ticked.
      // The labels are read again for each text, after the page has settled from the tick before.
      const label = labels.find(({ textContent }) => textContent.trim() === text);
      (label as HTMLElement | undefined)?.click();
      await client.settle();
    }
  };
  // Gives the bodies in the order of sending. The address has to end with the path, so a request
  // with a query string isn't found here.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.endsWith(path)).map(({ body }) => body);
  return { client, enter, pick, press, sent };
}

const assigning = learningIntervention.learningInterventionUserAssign;

/** The text that a learner sees on his own page. */
async function readAs(before: TestClient, user: string, address: string): Promise<string> {
  // Shares the world of the first client, so this user sees what was stored there. The caller has
  // to reset the TestBed first.
  const client = new TestClient({ user, world: before.world });
  await client.open(address);
  return client.text();
}

it.each([
  ['interventions/assign', 'Courses', 'Lift with your legs'],
  ['interventions/assigngroups', 'Every year'],
])('%s takes no more ticks while they are being assigned', async (address, ...ticks) => {
  const { client, pick, press } = await openPage(address);
  await pick(...ticks);
  await press('#only-one > button');
  await client.tick('Ana Lindqvist');
  // The request succeeds, but its delay leaves a time in which the lock can be seen.
  client.world.faults.push({ path: assigning, times: 1, status: 200, delay: 200 });
  const boxes = () => [...client.element().querySelectorAll('main [type=checkbox]')];
  // With no boxes at all this would be true as well. The expectation of false at the end therefore
  // also proves that there are boxes, and that one of them is free again.
  const areLocked = () => boxes().every((box) => box.closest('[inert]'));
  // A bare click without the settling that press adds, so that the wait below begins while the
  // answer is still held up.
  client.element().querySelector<HTMLElement>('#only-three ~ .action-bar button')?.click();
  await vi.waitUntil(areLocked);
  await client.settle();
  expect(client.text()).toMatch(/assigned/i);
  expect(areLocked()).toBe(false);
});

it('assigns learning to users of several searches, and keeps all when that is refused', async () => {
  const { client, enter, pick, press, sent } = await openPage('interventions/assign');
  await pick('Learning paths', 'For trainers', 'Courses', 'Lift with your legs');
  await press('#only-one > button');
  await client.tick('Ana Lindqvist');
  // The second search lists other people. Ana stays ticked though she is no longer shown, which is
  // the 1 in the text below.
  await enter('app-formbuilder input:not([type=checkbox])', 'manager');
  await press('#only-one > button');
  expect(client.text()).toContain('Ticked, but not in this list: 1');
  await client.tick('Tomas Okafor');

  await client.tick('It has a due date');
  await client.tick('It expires');
  expect(client.text()).toContain('Expires: –');
  await enter('#due-date', slashDay(inDays(3)));
  // Two days from now is before the due date three days from now, so the page reports it and
  // empties the field.
  await enter('#expiry-date', slashDay(inDays(2)));
  expect(client.text()).toContain('It can’t expire before it is due.');
  expect(client.element().querySelector<HTMLInputElement>('#expiry-date')?.value).toBe('');
  await press('#only-three ~ .action-bar .ant-btn-primary');
  expect(client.text()).toContain('Correct the due date or the expiry first.');
  expect(sent(assigning)).toEqual([]);

  // The same day as the due date is allowed, since only an expiry before it is a fault.
  await enter('#expiry-date', slashDay(inDays(3)));
  // Applies to one request only: the first press is refused, and the second succeeds without
  // anything being ticked or entered again.
  client.world.faults.push({ path: assigning, times: 1, status: 500, delay: 0 });
  await press('#only-three ~ .action-bar .ant-btn-primary');
  expect(client.text()).toContain('Something went wrong');
  expect(warnsOfLoss()).toBe(true);
  await press('#only-three ~ .action-bar .ant-btn-primary');
  expect(client.text()).toContain('Assigned successfully');
  expect(client.text()).toContain('Pick something to learn');
  expect(warnsOfLoss()).toBe(false);
  // Takes the last body, which belongs to the attempt that succeeded. Both users are in it, one
  // from each search. The limit is a date, so the number of days is 0, and 11:59 PM is the time
  // used when none was entered.
  expect(sent(assigning).at(-1)).toMatchObject({
    UserCode: 'learner,manager',
    CourseIDs: '102',
    LearningPathIDs: '503',
    DueDays: 0,
    DueDateTime: expect.stringMatching(/^[A-Z][a-z]{2} \d\d \d{4} 11:59 PM$/) as string,
  });
  // Angular doesn't let a TestBed be configured again once it is in use, so it is reset before the
  // learner's client is set up.
  TestBed.resetTestingModule();
  expect(await readAs(client, 'learner', '/b2b/learningpath')).toContain(
    `For trainers0% done. ★ 4.2 Not started until ${slashDay(inDays(3))}`,
  );
});

it('finds nobody by days that can’t be meant', async () => {
  const { client, enter, press, sent } = await openPage('interventions/assign');
  // Has the right form but isn't in the calendar. The search must not be sent with it, and
  // emptying the field must be enough to let the next one through.
  await enter('app-range-field input:not([type=date])', '31/02/2020');
  await press('#only-one > button');
  expect(sent(learningIntervention.usersList)).toEqual([]);
  expect(client.text()).toContain('There is no such day.');
  await enter('app-range-field input:not([type=date])', '');
  await press('#only-one > button');
  expect(sent(learningIntervention.usersList)).toHaveLength(1);
});

it('gives a whole group to whoever assigns it to himself, and keeps the ticked users', async () => {
  const { client, pick, press, sent } = await openPage('interventions/assigngroups');
  await press('#only-one > button');
  await client.tick('Ana Lindqvist');
  await pick('First week', 'Every year');
  await client.click('Assign to myself');
  expect(client.text()).toContain('The learning was assigned.');
  expect(client.text()).toContain('Users: 1');
  // The array has to match in length too, so there was just one request. It names admin alone,
  // while Ana stays ticked on the page.
  expect(sent(assigning)).toMatchObject([
    { UserCode: 'admin', CourseIDs: '', LearningInterventionGroupIDs: '1,2' },
  ]);
});

it.each([
  {
    address: 'interventions/assign',
    ticks: ['Courses', 'Crane signals', 'Lift with your legs'],
    // Of the two ticked courses 107 goes and 102 stays, so only 102 may be sent.
    remove: (tenant: Tenant) => publishedOf(tenant).courses.delete(107),
    left: { CourseIDs: '102' },
  },
  {
    address: 'interventions/assigngroups',
    ticks: ['First week', 'Every year'],
    // Takes away the first group, so that of the ids 1 and 2 only 2 is left.
    remove: (tenant: Tenant) => groupsOf(tenant).shift(),
    left: { LearningInterventionGroupIDs: '2' },
  },
])(
  '$address leaves out what a colleague has deleted since it was ticked, and says so',
  async ({ address, left, remove, ticks }) => {
    const { client, pick, sent } = await openPage(address);
    await pick(...ticks);
    // Comes after the ticking, so the page still shows the deleted thing and has to find out by
    // itself when assigning.
    remove(client.tenant);
    await client.click('Assign to myself');
    expect(client.text()).toContain('Something you ticked has since been deleted.');
    expect(sent(assigning)).toEqual([]);

    // The first click only reported the loss and sent nothing. The second one sends what is still
    // ticked.
    await client.click('Assign to myself');
    expect(client.text()).toMatch(/assigned/i);
    expect(sent(assigning)).toMatchObject([left]);
  },
);

it('assigns what is ticked, though the list with it can’t be loaded anew', async () => {
  const { client, pick, sent } = await openPage('interventions/assigngroups');
  await pick('First week');
  const path = AdminLearningPath.blended.getLearningInterventionGroup;
  // Pushed after the page has opened, so it strikes the renewed loading of the groups and not the
  // first one.
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.click('Assign to myself');
  // The count has gone from 1 to 0, which proves that the list was really asked for again and
  // refused.
  expect(client.world.faults).toMatchObject([{ times: 0 }]);
  expect(sent(assigning)).toMatchObject([{ LearningInterventionGroupIDs: '1' }]);
});

it('gives each step of an assessment path its own window', async () => {
  const { client, enter, press, sent } = await openPage('learningpath/searchuser');
  await client.type('Search text', 'lindqvist');
  await client.click('Search');
  await client.click('Assign');
  expect(client.text()).toContain('Tick at least one user.');
  expect(client.text()).toContain('Choose the learning path first.');

  await client.choose('path', 'Three tests for the yard');
  await client.tick('learner');
  // Only the first step gets a day. The others follow with a free day between them: step 1 runs
  // from day 1 to day 2, step 2 from 3 to 4, step 3 from 5 to 6.
  await enter('#start-1', slashDay(inDays(1)));
  await client.click('Assign');
  expect(client.text()).toContain('Choose the end time of step 3.');
  // Fills the first time field only, yet the request below has 09:30 for the start and end of all
  // three steps.
  await enter('li input[type=time]', '09:30');
  await press('.form-section ~ .action-bar .ant-btn-primary');
  const day = (days: number) => dayText(inDays(days)).replaceAll('-', '/');
  expect(sent(AdminLearningPath.assignLp)).toMatchObject([
    {
      learningPathID: '530', // a text, as in the reply with the list
      userIDs: '2018401',
      steps: [1, 2, 3].map((stepNo) => ({
        stepNo,
        stepStartDateTime: `${day(2 * stepNo - 1)} 09:30:00`,
        stepEndDateTime: `${day(2 * stepNo)} 09:30:00`,
      })),
    },
  ]);
  expect(client.text()).toContain('Learning path assigned to learner');
  expect(client.text()).toContain('--Select Learning Path--');
});

it('has the same search on the way back, and a new one from the menu', async () => {
  const { client, enter, press } = await openPage('learningpath/searchuser');
  const { pathname } = location;
  const search = async () => {
    // Forgets earlier requests, so that the address found below is that of this search.
    client.requests.length = 0;
    await client.click('Search');
    const { url } = client.requests.find((one) => one.url.includes('UserListUsingFilter')) ?? {};
    return url?.split('?')[1];
  };
  await client.type('Search text', 'a');
  await enter('#joined-from', '2001-01-01');
  await enter('#joined-to', '2020-12-31');
  await client.choose('search-status', 'Active');
  for (const master of ['Region', 'South']) await client.tick(master);
  const ofPaths = '[aria-label="More about who to find"]';
  await press(`${ofPaths} [type=checkbox]`);
  await press(`${ofPaths} section li:last-child [type=checkbox]`);
  // The ticked masters are sent as one list of ids, with its comma encoded as %2C. Days entered
  // with hyphens are sent with slashes.
  const chosen =
    'DomainID=20184&SearchBy=UserName&SearchParam=a&MasterData=102%2C603&FromDate=2001%2F01%2F01&ToDate=2020%2F12%2F31&Flag=Active';
  expect(await search()).toBe(chosen);

  await client.click('Back to the search');
  for (const tick of ['South', 'Night']) expect(client.text()).toContain(tick);
  expect(await search()).toBe(chosen);

  // Goes to the address above and comes in again, unlike the way back, so nothing of the earlier
  // search may be left but the domain.
  await client.open(pathname.replace('/learningpath/searchuser', ''));
  await client.open(pathname);
  expect(await search()).toBe('DomainID=20184');
});

it('leads back to the search when the address carries none', async () => {
  const { client } = await openPage('learningpath/searchuser');
  const { pathname } = location;
  // The last part of this address isn't a search that the page could use, so the visitor has to
  // end up where he started.
  await client.open(pathname.replace('searchuser', 'assignlp/nothing'));
  expect(location.pathname).toBe(pathname);
});
