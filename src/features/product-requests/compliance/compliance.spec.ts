/*
 * Drives the compliance pages through a test client and checks both what they show and which
 * requests they send. Each test opens its own client and counts on the stored data being in its
 * starting state. Failures come from entries pushed to `world.faults`, which give a path, a number
 * of times, a status and a delay; with `acts: true` the call takes effect although the answer is
 * an error. The tests on races combine such delays with moves that don't wait, so their timeouts
 * depend on each other.
 */
import { brenholtcms } from '#protocol/product-requests/paths';
import { ModalService } from '#core/modal.service';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

const open = async (address: string, user = 'officer') => {
  const client = new TestClient({ user, tenant: 'calculator' });
  await client.open(address);
  return client;
};
/**
 * Matches any part of the URL, so it takes a path, the start of a path or a piece of the query
 * such as "SliderValue=75". The requests keep their order, which lets tests take the first or the
 * last.
 */
const sent = ({ requests }: TestClient, path: string) =>
  requests.filter(({ url }) => url.includes(path));
const bodies = (client: TestClient, path: string) =>
  sent(client, path).map(({ body }) => body as Record<string, unknown>);
/**
 * Plan names, due dates and the Year field are expected to carry the current year, so it is
 * computed here, not written into the expectations.
 */
const year = String(new Date().getFullYear());

/** A plan with four tasks. The first was rated "60" by another user. */
const plan = '/b2b/actionplan/2/111/1004/5004';

/**
 * Reads the page anew on each call, since the sliders may be drawn again after a change. With a
 * task's dialog open, the dialog's own slider comes last.
 */
const sliders = (client: TestClient) => [
  ...client.element().querySelectorAll<HTMLInputElement>('app-percent-slider input'),
];
/**
 * Moves a slider as a user would: `input` while dragging, then `change` on release. Positions run
 * in steps of 25, so 2 is sent as 50 and 4 as 100. `at` may be negative, and -1 reaches the slider
 * in an open dialog. With `settles` false it returns while the request is still under way, which
 * the tests on races need.
 */
async function move(client: TestClient, at: number, position: number, settles = true) {
  const slider = sliders(client).at(at);
  if (!slider) throw new Error('No such slider');
  slider.value = String(position);
  slider.dispatchEvent(new Event('input'));
  slider.dispatchEvent(new Event('change'));
  if (settles) await client.settle();
}

describe('the dashboard', () => {
  // The numbers in page order: open tasks first, then closed ones.
  const counts = (client: TestClient) =>
    [...client.element().querySelectorAll('dd')].map((one) => Number(one.textContent));

  it('counts the tasks that are open and closed', async () => {
    const client = await open('/b2b/brenholtcmsdashboard');
    const [opened = 0, closed = 0] = counts(client);
    expect(opened).toBeGreaterThan(closed);
    await client.open(plan);
    // Position 4 stores 100, which closes the first task. So one task moves from the open count to
    // the closed one once the dashboard is loaded again.
    await move(client, 0, 4);
    await client.open('/b2b/brenholtcmsdashboard');
    expect(counts(client)).toEqual([opened - 1, closed + 1]);
  });

  it('offers another try', async () => {
    const client = new TestClient({ user: 'officer', tenant: 'calculator' });
    // The fault has to be in place before the page opens, because the first load must meet it. It
    // counts for one call, so the second try succeeds.
    client.world.faults.push({ path: brenholtcms.getICTaskCount, times: 1, status: 500, delay: 0 });
    await client.open('/b2b/brenholtcmsdashboard');
    await client.click('Try again');
    expect(counts(client)).toHaveLength(2);
  });

  it('counts requests also in a country that the map lacks', async () => {
    const client = await open('/b2b/brenholtcmsdashboard');
    // Polls because the text may arrive after the page itself has settled.
    await expect.poll(() => client.text()).toContain('Singapore1');
  });
});

it.each(['brenholtcmsdashboard', 'effectcontrol', 'implementationcontrol', 'actionplan/1/1/1/1'])(
  'says on %s what the account lacks, and asks for nothing',
  async (page) => {
    const client = await open(`/b2b/${page}`, 'assistant');
    expect(client.text()).toContain('no value for: Product group level.');
    // The page must notice the lack before it loads anything, so not a single compliance call may
    // go out.
    expect(sent(client, 'Admin/Compliance/')).toEqual([]);
  },
);

it('turns the needle for the words that it knows', async () => {
  const client = await open('/b2b/effectcontrol');
  const marked = client.element().querySelector('#divMenuList .active');
  expect(marked?.textContent).toContain('Compliance');
  const shown = [...client.element().querySelectorAll('.barometers li')].map((one) => [
    one.querySelector('p')?.textContent,
    one.querySelector('g')?.style.transform,
  ]);
  // The last status isn't in the table of angles, and its face has no `g` element at all, hence
  // undefined. A `g` without a rotation would give an empty string instead.
  expect(shown).toEqual([
    ['GREEN', 'rotate(220deg)'],
    ['YELLOW/GREEN', 'rotate(134deg)'],
    ['YELLOW', 'rotate(90deg)'],
    ['RED/YELLOW', 'rotate(45deg)'],
    ['RED', 'rotate(0deg)'],
    ['NOT FOUND', 'rotate(-40deg)'],
    ['UNDER REVIEW', undefined],
  ]);
});

describe('implementation control', () => {
  it('leads to action plans, and has the same areas open afterwards', async () => {
    const client = await open('/b2b/implementationcontrol');
    await client.click('Gifts and hospitality');
    const links = [...client.element().querySelectorAll('.rows a')];
    expect(links).toHaveLength(40);
    // An address holds area, strategy, tactic and plan. The second tactic has no plan yet, so its
    // address ends in 0.
    expect(links.slice(0, 3).map((link) => link.getAttribute('href'))).toEqual([
      '/b2b/actionplan/2/111/1002/5002',
      '/b2b/actionplan/2/111/1003/0',
      plan,
    ]);
    await client.click('Talk about cases');
    expect(client.text()).toContain(`Action plan AP-${year}-005`);
    await client.open('/b2b/implementationcontrol');
    // Forty links again without a click on the area: which areas are open has to outlive the
    // page's component.
    expect(client.element().querySelectorAll('.rows a')).toHaveLength(40);
  });

  const notes = async (client: TestClient, area: string) => {
    const button = client.element().querySelector<HTMLElement>(`[aria-label="Notes on ${area}"]`);
    button?.click();
    await client.settle();
  };
  const draft = (client: TestClient) => client.element().querySelector('textarea');
  const write = async (client: TestClient, text: string) => {
    const field = draft(client);
    await client.fill(field, text);
  };

  it('keeps a note with its area until it is saved', async () => {
    const client = await open('/b2b/implementationcontrol');
    await notes(client, 'Competition law');
    await client.click('Add the note');
    // An empty note is refused with a message, and the dialog stays open.
    expect(client.get(ModalService).latest()?.text).toBe('please add note');
    client.get(ModalService).close();
    await write(client, 'For competition law');
    await client.click('Cancel');
    await notes(client, 'Data protection');
    // Drafts belong to their area, so the text for competition law must not turn up under data
    // protection.
    expect(draft(client)?.value).toBe('');
    await client.click('Cancel');

    await notes(client, 'Competition law');
    client.world.faults.push({ path: brenholtcms.SubmitNote, times: 1, status: 500, delay: 0 });
    await client.click('Add the note');
    expect(client.element().querySelector('dialog .late')?.textContent).toContain('went wrong');
    expect(draft(client)?.value).toBe('For competition law');
    // This time the note is stored, but the answer is an error. The page can't tell the
    // difference, so it loads the notes again, and the note shows in the list while the draft is
    // still there.
    const lost = { path: brenholtcms.SubmitNote, times: 1, status: 504, acts: true, delay: 0 };
    client.world.faults.push(lost);
    await client.click('Add the note');
    expect(client.element().querySelector('dialog li')?.textContent).toContain('For competition');
    // Sending the same draft again could store it twice, so this click only raises a question;
    // "Try again" then sends it.
    await client.click('Add the note');
    await client.click('Try again');
    expect(draft(client)).toBeNull();
    // Only the last of the requests is compared, since the failed tries sent bodies too.
    expect(bodies(client, brenholtcms.SubmitNote).at(-1)).toEqual({
      SwitchUserId: String(idOf(client)),
      SubsidiaryName: 'ZBT',
      Year: year,
      PhLevelId: '9401',
      Ref_Area_ID: '3',
      Comments: 'For competition law',
      CommentedBy: 'Olga Feld',
    });
    await notes(client, 'Competition law');
    expect(draft(client)?.value).toBe('');
    expect(client.element().querySelector('dialog li')?.textContent).toContain('For competition');

    client.world.faults.push({ ...lost, times: 1 });
    await write(client, 'Ask the board');
    await client.click('Add the note');
    // A new note isn't another try, so there is no question.
    await write(client, 'Ask the auditors');
    await client.click('Add the note');
    expect(draft(client)).toBeNull();
  });

  it('shows the notes of the area that was opened last', async () => {
    const client = await open('/b2b/implementationcontrol');
    // The first area's notes take 60 ms, and the second area is opened after 10 ms, so the older
    // answer comes last. The wait of 100 ms makes sure that it has arrived before the text is
    // checked.
    client.world.faults.push({ path: brenholtcms.GetNote, times: 1, status: 200, delay: 60 });
    client.element().querySelector<HTMLElement>('[aria-label="Notes on Competition law"]')?.click();
    await new Promise((resolve) => setTimeout(resolve, 10));
    client.element().querySelector<HTMLElement>('[aria-label="Notes on Export control"]')?.click();
    await new Promise((resolve) => setTimeout(resolve, 100));
    await client.settle();
    expect(client.text()).toContain('Nobody has written a note yet');
  });
});

/**
 * Looks up the officer's id whichever user the client has. The requests carry it, as a number or
 * as text, so the tests don't write it out.
 */
function idOf({ tenant }: TestClient): number | undefined {
  return tenant.accounts.find(({ person }) => person.UserCode === 'officer')?.person.id;
}

describe('an action plan', () => {
  const positions = (client: TestClient) => sliders(client).map(({ value }) => value);

  it('sends what changes, and shows what is stored', async () => {
    const client = await open(plan);
    // The first task is stored as 60, which is no step of the slider, so it shows at 0.
    expect(positions(client)).toEqual(['0', '0', '1', '2']);
    await move(client, 1, 2);
    const [request] = sent(client, brenholtcms.UpdateSlider_IC);
    const place = `ActionPlanId=5004&Year=${year}&SubsidiaryName=ZBT&SwitchUserId=${idOf(client)}&PhLevelId=9401`;
    // The pattern is anchored at the end, so it also checks the order of the parameters and that
    // nothing follows them.
    expect(request?.url).toMatch(new RegExp(`\\?TaskId=70006&SliderValue=50&${place}$`));
    expect(positions(client)).toEqual(['0', '2', '1', '2']);

    await client.tick('Reminder');
    expect(sent(client, brenholtcms.scheduleRemainder)[0]?.url).toMatch(
      new RegExp(`\\?TaskID=70005&IsActive=\\d&${place}$`),
    );
  });

  it('goes back to the stored value when it can’t be changed', async () => {
    const client = await open(plan);
    client.world.faults.push({
      path: brenholtcms.UpdateSlider_IC,
      times: 1,
      status: 500,
      delay: 0,
    });
    await move(client, 2, 4);
    await expect.poll(() => client.text()).toContain('went wrong');
    // The third slider was at 1 and was dragged to 4. After the failure it must show 1 again, not
    // the position that was never stored.
    expect(positions(client)).toEqual(['0', '0', '1', '2']);
  });

  it('shows the newest tree, whichever comes last', async () => {
    const client = await open(plan);
    const path = brenholtcms.strategyAndTacticsDetails;
    // Delays the tree that loads after the first move by 60 ms. The second move starts 10 ms later
    // and its tree comes sooner, so the late tree still holds the old value of the third task. If
    // it were shown, that slider would jump back from 4 to 1.
    client.world.faults.push({ path, times: 1, status: 200, delay: 60 });
    await move(client, 1, 4, false);
    await new Promise((resolve) => setTimeout(resolve, 10));
    await move(client, 2, 4);
    await new Promise((resolve) => setTimeout(resolve, 80));
    await client.settle();
    expect(positions(client)).toEqual(['0', '4', '4', '2']);
  });

  it('adds a task, without a status that nobody has set', async () => {
    const client = await open(plan);
    await client.click('Add Task');
    await client.click('Save');
    // The required fields are still empty, so saving must send nothing.
    expect(bodies(client, brenholtcms.createActionPlanTask)).toEqual([]);
    await client.type('Task name', 'Print the rules');
    await client.type('Responsible person', 'Henk Claes');
    await client.type('Due date', '09/03/2027');
    const before = sent(client, brenholtcms.strategyAndTacticsDetails).length;
    await client.click('Save');
    const [task] = bodies(client, brenholtcms.createActionPlanTask);
    // Compares the text, not the objects, so the order of the keys counts as well. The typed
    // 09/03/2027 is read with the day first and becomes 9 March. RefUserId is a number, while
    // STUserID holds the same id as text.
    expect(JSON.stringify(task)).toBe(
      JSON.stringify({
        ActionPlanID: '5004',
        Year: year,
        Subsidiary: 'ZBT',
        RefUserId: idOf(client),
        pglevel: '9401',
        AP_name: `AP-${year}-004`,
        taskid: '',
        taskname: 'Print the rules',
        rspPerson: 'Henk Claes',
        isActive: 1,
        schedular: 0,
        duedate: '2027-03-09T00:00:00.000Z',
        loggedUserDateFormat: 'dd/MM/yyyy',
        STUserID: String(idOf(client)),
      }),
    );
    expect(client.text()).toContain('Print the rules Henk Claes Due 9 March 2027');
    // Saving loads the tree exactly once more.
    expect(sent(client, brenholtcms.strategyAndTacticsDetails)).toHaveLength(before + 1);
  });

  it('keeps a stored status that the slider doesn’t know, and the entry when saving fails', async () => {
    const client = await open(plan);
    const edit = client.element().querySelector<HTMLElement>('[aria-label^="Edit Task"]');
    edit?.click();
    await client.settle();
    const path = brenholtcms.updateActionPlanTask;
    client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
    await client.type('Task name', 'Invite all');
    await client.click('Save');
    expect(client.element().querySelector('dialog .late')?.textContent).toContain('went wrong');
    await client.click('Save');
    const saved = bodies(client, path).at(-1);
    // The slider shows 60 as 0, but saving another field must not turn the stored 60 into 0.
    expect(saved).toMatchObject({
      taskname: 'Invite all',
      status: '60',
      duedate: `${year}-05-05T00:00:00.000Z`,
    });
    expect(client.text()).toContain('Invite all');

    client.element().querySelector<HTMLElement>('[aria-label^="Edit Task"]')?.click();
    await client.settle();
    await move(client, -1, 3); // the slider saves at once
    expect(sent(client, 'SliderValue=75')).toHaveLength(1);
    await client.click('Cancel');
    // Cancel drops the entered fields, but not the status: the slider had already stored 75, so
    // the task now stands at 3.
    expect(positions(client)[0]).toBe('3');
  });

  it('changes of a task only what somebody has entered', async () => {
    const client = await open(plan);
    client.element().querySelectorAll<HTMLElement>('[aria-label^="Edit Task"]')[1]?.click();
    await client.settle();
    // A second caller changes the status and the reminder while the dialog is open. The save must
    // send these newer values, 100 and 1, with the entered name; the values from when the dialog
    // opened would undo the colleague's work.
    const colleague = signedCalls(client.world, 'calculator', 'officer');
    const place = `ActionPlanId=5004&Year=${year}&SubsidiaryName=ZBT&SwitchUserId=${idOf(client)}&PhLevelId=9401`;
    colleague('GET', `${brenholtcms.UpdateSlider_IC}?TaskId=70006&SliderValue=100&${place}`);
    colleague('GET', `${brenholtcms.scheduleRemainder}?TaskID=70006&IsActive=1&${place}`);
    await client.type('Task name', 'Invite all');
    await client.click('Save');
    expect(bodies(client, brenholtcms.updateActionPlanTask)).toMatchObject([
      { taskname: 'Invite all', status: '100', schedular: '1' },
    ]);
    expect(positions(client)).toEqual(['0', '4', '1', '2']);
  });

  it('asks before it adds a task again that may be there already', async () => {
    const client = await open(plan);
    await client.click('Add Task');
    await client.type('Task name', 'Print the rules');
    await client.type('Responsible person', 'Henk Claes');
    await client.type('Due date', '09/03/2027');
    const path = brenholtcms.createActionPlanTask;
    client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
    await client.click('Save');
    expect(client.text()).toContain('it may still have worked');
    expect(client.element().querySelector('.tasks')?.textContent).toContain('Print the rules');
    await client.click('Save');
    expect(client.text()).toContain('Do it again?');
    // The question comes before the request, so there is still only the body of the first try.
    expect(bodies(client, path)).toHaveLength(1);
  });

  it('goes back to the stored status when two moves in the dialog fail', async () => {
    const client = await open(plan);
    client.element().querySelectorAll<HTMLElement>('[aria-label^="Edit Task"]')[2]?.click();
    await client.settle();
    const path = brenholtcms.UpdateSlider_IC;
    // Both moves fail, and the second starts before the first has failed. The slider must return
    // to the stored 1, not to 2, which was merely the position before the second move.
    client.world.faults.push({ path, times: 2, status: 500, delay: 30 });
    await move(client, -1, 2, false);
    await new Promise((resolve) => setTimeout(resolve, 10));
    await move(client, -1, 3, false);
    await expect.poll(() => client.text()).toContain('went wrong');
    await client.settle();
    expect(positions(client).at(-1)).toBe('1');
  });

  it('tells of a status that failed after its dialog was closed', async () => {
    const client = await open(plan);
    client.element().querySelector<HTMLElement>('[aria-label^="Edit Task"]')?.click();
    await client.settle();
    const path = brenholtcms.UpdateSlider_IC;
    client.world.faults.push({ path, times: 1, status: 500, delay: 60 });
    await move(client, -1, 3, false);
    // Closes the dialog while the request is still waiting, so the message has to appear on the
    // page itself.
    client.element().querySelector('dialog')?.close();
    await expect.poll(() => client.text()).toContain('went wrong');
    expect(positions(client)).toEqual(['0', '0', '1', '2']);
  });

  it.each([
    ['/b2b/actionplan/2/111/1003/0', 'This tactic has no action plan yet'],
    ['/b2b/actionplan/2/111/9/5', 'This tactic is no longer there'],
  ])('says at %s: %s', async (address, text) => {
    const client = await open(address);
    expect(client.text()).toContain(text);
    expect(client.text()).not.toContain('Add Task');
    await client.click('Back to implementation control');
    expect(location.pathname).toBe('/b2b/implementationcontrol');
  });
});
