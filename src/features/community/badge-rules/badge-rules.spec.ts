/*
 * Drives the badge rules' page through a test client against the demo server, and checks three
 * things: what the page shows, which requests it sends and what the server's store then holds.
 * `openRules` opens the page anew for nearly every test and hands out the helpers that they share.
 * Many tests follow one pattern: they load a part of the page, change the store directly as a
 * colleague would or queue a fault for one path, and only then click. The order matters, since a
 * change made before the part has loaded would simply be shown and not come as a surprise.
 */
import { answerPage } from '#demo-server/answer-page';
import { badgeRulesOf } from '#demo-server/subjects/community/badge-rules';
import { earnedBadges } from '#demo-server/subjects/community/badge-awards';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { mastersOf } from '#demo-server/subjects/users/masters';
import { Rules } from '#protocol/community/paths';
import { TestClient } from '#testing/test-client';
import { changedMoment } from './rule-days';

// A day that equals the stored one keeps the stored time: 2026-01-05 stays at 08:30:00. Another
// day starts at midnight, so 2026-01-06 gives 00:00:00, as does a day with nothing stored before
// it. An emptied day gives an empty text, whatever was stored.
it.each([
  ['2026-01-05', 'Mon Jan 05 2026 08:30:00', 'Mon Jan 05 2026 08:30:00'],
  ['2026-01-06', 'Mon Jan 05 2026 08:30:00', 'Tue Jan 06 2026 00:00:00'],
  ['', 'Mon Jan 05 2026 08:30:00', ''],
  ['2023-12-19', undefined, 'Tue Dec 19 2023 00:00:00'],
])('writes the day %j that was %j', (day, before, text) => {
  expect(changedMoment(day, before)).toBe(text);
});

/**
 * Each call has its own client and tenant, so what one test changes in the store doesn't reach the
 * next.
 */
async function openRules() {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('badgerules');
  // Gives the bodies of the requests to one path, oldest first. The end of the URL is compared, so
  // a path followed by a query isn't found here.
  const sent = (path: string) =>
    client.requests.filter(({ url }) => url.endsWith(path)).map(({ body }) => body);
  // Opens a section by clicking its summary. A title that isn't there clicks nothing, and the test
  // then fails at a later expectation.
  const part = async (title: string) => {
    const all = [...client.element().querySelectorAll('summary')];
    all.find(({ textContent }) => textContent.includes(title))?.click();
    await client.settle();
  };
  // Looks the rule up in the server's store at each call, so it tells what was really saved, not
  // what the page shows. The name must match exactly, spaces included.
  const rule = (name: string) => badgeRulesOf(client.tenant).find((one) => one.name === name);
  // Presses the dangerous button of the open question. Without a question it does nothing, so an
  // expectation must follow that proves the effect.
  const confirm = async () => {
    const yes = client.element().querySelector<HTMLElement>('dialog .ant-btn-dangerous');
    yes?.click();
    await client.settle();
  };
  return { client, sent, part, rule, confirm };
}

it('makes a rule step by step, and who meets it earns the badge', async () => {
  const { client, sent, part, rule } = await openRules();
  const { tenant } = client;
  await client.click('New rule');
  // A name of spaces alone counts as missing: the fault shows, nothing is sent and the form for
  // conditions stays away.
  await client.type('Name of the rule', '   ');
  await client.click('Save the rule');
  expect(client.text()).toContain('Please enter Rule Name');
  expect(sent(Rules.AddRules)).toEqual([]);
  expect(client.element().querySelector('app-badge-conditions')).toBeNull();
  // The spaces around a real name are sent as they were typed, which is why the rule is looked up
  // below with them.
  await client.type('Name of the rule', ' Two at once ');
  await client.click('Save the rule');
  expect(sent(Rules.AddRules)).toEqual([
    {
      Ref_Domain_ID: tenant.domainID,
      Rule_Name: ' Two at once ',
      Is_Active: true,
      Start_Date: '',
      End_Date: '',
    },
  ]);

  // Saving the rule has brought up the form for its conditions, and saving that while it is empty
  // must show the first fault.
  await client.click('Save the condition');
  expect(client.text()).toContain('*Please select atleast one activity from the list');
  await client.tick('Completed');
  await client.type('How many of them', '1');
  await client.click('Save the condition');
  // The server gives the code when it adds the rule, so the test reads it from the store instead
  // of expecting a fixed one.
  const code = rule(' Two at once ')?.code;
  // With no course ticked the condition counts all of them: `AllCourses` is 1 and `ObjectIDs` is
  // empty. The number goes out as the text that was typed.
  expect(sent(Rules.RuleConds)).toEqual([
    {
      Ref_Domain_ID: tenant.domainID,
      Rule_Code: code,
      NumberofActivities: '1',
      MinimumCriteria: '',
      Activity_Codes: 'COMPLETED',
      AssignmentModule_Code: 'M-COURSE',
      ObjectIDs: '',
      AllCourses: 1,
    },
  ]);

  await part('The badge');
  await client.choose('drp_badge', 'Fire warden');
  await client.click('Assign the badge');
  // This badge has no stages, so the table that ties conditions to stages must not appear.
  expect(client.element().querySelector('#pnlRuleCond')).toBeNull();
  await part('Who can earn it');
  await client.click('Add them');
  expect(client.text()).toContain('Please Select User to assign!!!');
  // One unknown code among several is named in the message. The valid one is typed again
  // afterwards, with spaces that the request must not contain.
  await client.type('User codes', ' lower, nobody ');
  await client.click('Add them');
  expect(client.text()).toContain('Invalid User Code: nobody');
  await client.type('User codes', ' lower ');
  await client.click('Add them');
  // Looks at the last request only, so it holds whether or not the refused attempt was sent as
  // well.
  expect(sent(Rules.ManageTargetUsers).at(-1)).toMatchObject({
    User_Codes: 'lower',
    Ref_UserMasterData_IDs: '',
  });

  const account = tenant.accounts.find(({ person }) => person.UserCode === 'lower');
  if (!account) throw new Error('Nobody is called "lower"');
  // Being among those who can earn the badge isn't enough: without a completed course nothing is
  // earned yet.
  expect(earnedBadges(tenant, account)).toEqual([]);
  // Stores a completed attempt straight in the server's data, under the person's id and 101. The
  // condition asks for one completed object out of all, so this single entry meets it.
  attemptsOf(tenant).set(`${account.person.id} 101`, {
    communicationID: 1,
    status: 'Completed',
    score: 90,
    attempts: 1,
    lastAccessed: null,
    completed: '01/12/2026',
    values: {},
  });
  expect(earnedBadges(tenant, account)).toContainEqual(
    expect.objectContaining({ BadgeName: 'Fire warden' }),
  );
});

it('changes a stored condition without losing what it names, and forgets one that is deleted', async () => {
  const { client, sent, part, rule, confirm } = await openRules();
  const [stored] = rule('First course')?.conditions ?? [];
  // Changes the stored condition in place before the rule is opened, so that the page loads one
  // with two named courses and two activities.
  Object.assign(stored?.sent ?? {}, {
    AllCourses: 0,
    ObjectIDs: '101,102',
    Activity_Codes: 'STARTED,COMPLETED',
  });
  await client.click('First course');
  await part('Rule conditions');
  const edit = async () => {
    const button = '[aria-label^="Edit"]';
    client.element().querySelector<HTMLElement>(`app-badge-conditions ${button}`)?.click();
    await client.settle();
  };
  // The first click opens the condition for editing; the second comes with an unsaved number and
  // therefore has to be confirmed with “Leave”.
  await edit();
  await client.type('How many of them', '3');
  await edit(); // editing another condition would lose the 3
  await client.click('Leave');
  await client.type('How many of them', '2');
  // The form was filled before this change, yet the request below must carry 70: saving one field
  // may not overwrite what somebody else has stored in another.
  Object.assign(stored?.sent ?? {}, { MinimumCriteria: '70' }); // by a colleague
  await client.click('Save the condition');
  // Both named courses and both activities survive, though only the number was edited. The
  // activities come in another order than they were stored, which changes nothing in what they
  // mean.
  expect(sent(Rules.EditRuleCond)).toMatchObject([
    {
      RuleCondition_Code: 'BC-11',
      AllCourses: 0,
      ObjectIDs: '101,102',
      Activity_Codes: 'COMPLETED,STARTED',
      NumberofActivities: '2',
      MinimumCriteria: '70',
    },
  ]);

  // The condition is deleted while its own form is open. The form must then let go of it, or
  // saving would change a condition that no longer exists.
  await edit();
  expect(client.text()).toContain('Change the condition');
  client
    .element()
    .querySelector<HTMLElement>('app-badge-conditions [aria-label^="Delete"]')
    ?.click();
  await client.settle();
  await confirm();
  expect(rule('First course')?.conditions).toEqual([]);
  expect(client.text()).not.toContain('Change the condition');
});

it('ties conditions to stages only when both are chosen, and hides the stages without their badge', async () => {
  const { client, sent, part, rule, confirm } = await openRules();
  await client.click('More and more courses');
  await part('The badge');
  // The faults come one at a time: first the missing condition, then, once one is ticked, the
  // missing stage. Neither attempt may send anything.
  await client.click('Assign the stage');
  expect(client.text()).toContain('*Please select at least one Rule Condition');
  await client.tick('Silver');
  await client.click('Assign the stage');
  expect(client.text()).toContain('Choose a stage of the badge.');
  expect(sent(Rules.RuleCondBSMap)).toEqual([]);
  await client.choose('drp_badgeStage', 'Gold');
  await client.click('Assign the stage');
  // The row that was ticked as Silver is BC-22, and the chosen stage Gold is S-3.
  expect(sent(Rules.RuleCondBSMap)).toMatchObject([
    { BadgeStageDetails_Code: 'S-3', RuleCondition_Codes: 'BC-22', Is_Active: 1, Is_Deleted: 0 },
  ]);

  // The conditions are loaded anew before a stage is assigned. When that fails once, nothing is
  // sent and the count stays at 1, but tick and stage are kept, so the same click sends the second
  // request.
  const path = Rules.RuleCondListForProg;
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  await client.tick('Gold');
  await client.click('Assign the stage');
  expect(sent(Rules.RuleCondBSMap)).toHaveLength(1);
  await client.click('Assign the stage');
  expect(sent(Rules.RuleCondBSMap)).toHaveLength(2);
  await client.click('Remove');
  await confirm();
  expect(sent(Rules.RmvAssignedBadge)).toMatchObject([{ Badge_Code: 'B-CRANE' }]);
  expect(client.element().querySelector('#pnlRuleCond')).toBeNull();
  expect(rule('More and more courses')?.badge).toBe('');

  // Empties the answers to all requests but GET. The answer to the assignment then doesn't say
  // whether the badge has stages, and the page has to load the badge again to show their table.
  client.world.retold = (reply, method) => (method === 'GET' ? reply : null);
  await client.choose('drp_badge', 'Crane spotter');
  await client.click('Assign the badge');
  expect(client.element().querySelector('#pnlRuleCond')).not.toBeNull();
});

it('asks before another badge takes the stages from conditions, and names what goes', async () => {
  const { client, part, rule, confirm } = await openRules();
  await client.click('More and more courses');
  await part('The badge');
  const asked = () => client.element().querySelector('app-question')?.textContent;
  // Presses the first command in the table of stages, which asks to take Bronze from its
  // condition. The question names the stage first and then the condition by module, activity and
  // number.
  client.element().querySelector<HTMLElement>('#pnlRuleCond .commands button')?.click();
  await client.settle();
  expect(asked()).toContain('“Bronze”: “COURSE, Completed, 1”');
  await client.click('Cancel');
  // Conditions still hold stages of the present badge, so the question lists them all, and the
  // store keeps B-CRANE until it is confirmed.
  await client.choose('drp_badge', 'Fire warden');
  await client.click('Assign the badge');
  expect(asked()).toContain('“Crane spotter”, Bronze, Silver, Gold');
  expect(rule('More and more courses')?.badge).toBe('B-CRANE');
  await confirm();
  expect(rule('More and more courses')?.badge).toBe('B-FIRE');
  // The way back needs no question: the replaced badge is the one that the page showed, and no
  // condition has a stage of it.
  await client.choose('drp_badge', 'Crane spotter');
  await client.click('Assign the badge');
  expect(rule('More and more courses')?.badge).toBe('B-CRANE');
});

// Each row has the badge when the section loads, the badge that a colleague assigns since, and
// what the question must name. The last one has no stages to lose, but is asked about all the same
// because the user has never seen it.
it.each([
  ['', 'B-CRANE', '“Crane spotter”, Bronze, Silver, Gold'],
  ['B-FIRE', 'B-CRANE', '“Crane spotter”, Bronze, Silver, Gold'],
  ['', 'B-BIRD', '“Early bird”'],
])('asks before it takes a colleague’s badge: %j, now %s', async (before, since, loss) => {
  const { client, part, rule } = await openRules();
  const name = 'More and more courses';
  Object.assign(rule(name) ?? {}, { badge: before });
  await client.click(name);
  await part('The badge');
  // Comes after the section has loaded, so the page still shows the earlier badge when the button
  // is clicked.
  Object.assign(rule(name) ?? {}, { badge: since });
  await client.choose('drp_badge', 'Fire warden');
  await client.click('Assign the badge');
  expect(client.element().querySelector('app-question')?.textContent).toContain(loss);
  // The question is left unanswered, so the colleague's badge must still stand.
  expect(rule(name)?.badge).toBe(since);
});

it('assigns no stage of a badge that a colleague has replaced', async () => {
  const { client, part, rule } = await openRules();
  await client.click('More and more courses');
  await part('The badge');
  await client.tick('Silver');
  await client.choose('drp_badgeStage', 'Gold');
  // Tick and stage look complete on the page, so the first check passes. Only the fresh load shows
  // a badge without stages, which empties the choice and stops the request.
  Object.assign(rule('More and more courses') ?? {}, { badge: 'B-FIRE' });
  await client.click('Assign the stage');
  expect(client.text()).toContain('This can’t be found');
});

it('keeps the chosen stage when the badge can’t be loaded anew', async () => {
  const { client, sent, part } = await openRules();
  await client.click('More and more courses');
  await part('The badge');
  await client.tick('Silver');
  await client.choose('drp_badgeStage', 'Gold');
  // Coming back to the page loads the badge anew, and this time that fails. The choice made before
  // must outlast both the failure and the second try.
  client.world.faults.push({ path: Rules.AssignedBadgeDetails, times: 1, status: 500, delay: 0 });
  await client.comeBack();
  await client.click('Try again');
  await client.click('Assign the stage');
  expect(sent(Rules.RuleCondBSMap)).toMatchObject([{ BadgeStageDetails_Code: 'S-3' }]);
});

it('adds people by their masters, which are whole again afterwards', async () => {
  const { client, sent, part } = await openRules();
  const { world } = client;
  // Answers the requests that go through `XMLHttpRequest` from the same demo world as the client's
  // own, so both see one state.
  vi.stubGlobal(
    'XMLHttpRequest',
    class {
      status = 200;
      responseText = '';
      onload?: () => void;
      private url = '';
      open(_method: string, path: string): void {
        this.url = new URL(path, location.href).href;
      }
      setRequestHeader(): void {
        // The older pages on the server need no headers.
      }
      /**
       * Calls `onload` before it returns, so lists that depend on a choice have changed by the
       * next line, without waiting.
       */
      send(body: string): void {
        const reply = answerPage(world, { method: 'POST', url: this.url, headers: {}, body });
        this.responseText = reply?.text ?? '';
        this.onload?.();
      }
    },
  );
  document.body.append(client.element());
  await client.click('First course');
  await part('Who can earn it');
  // Queried afresh at each use, since the element may be replaced when the masters are drawn
  // again.
  const cities = () => client.element().querySelector<HTMLSelectElement>('#select_2');
  const count = cities()?.length ?? 0;
  // Selects the region and sends the bubbling event that a user's choice would cause. It returns
  // undefined when the region isn't offered, which the test uses further down.
  const chooseOverseas = () => {
    const regions = client.element().querySelector<HTMLSelectElement>('#select_1');
    const overseas = [...(regions?.options ?? [])].find(({ text }) => text === 'Overseas');
    if (overseas) overseas.selected = true;
    regions?.dispatchEvent(new Event('change', { bubbles: true }));
    return overseas;
  };
  // Choosing a region narrows the cities; after the people are added, the list must have its first
  // length again.
  chooseOverseas();
  expect(cities()?.length).toBeLessThan(count);
  await client.click('Add them');
  expect(sent(Rules.ManageTargetUsers)).toMatchObject([
    { Ref_UserMasterData_IDs: '103,', User_Codes: '' },
  ]);
  expect(client.text()).toContain('Overseas');
  expect(cities()?.length).toBe(count);

  chooseOverseas();
  // Takes the region from the server after it was chosen on the page. Adding must then fail before
  // anything is sent, so the count of requests stays at 1, and the region is no longer offered.
  for (const master of mastersOf(client.tenant)) {
    const left = master.FilterCol.filter(({ MasterDataName }) => MasterDataName !== 'Overseas');
    Object.assign(master, { FilterCol: left });
  }
  await client.click('Add them');
  expect(client.text()).toContain('This can’t be found');
  expect(sent(Rules.ManageTargetUsers)).toHaveLength(1);
  expect(chooseOverseas()).toBeUndefined();

  // A typed code that wasn't added is unsaved, so going back to the list has to ask first.
  await client.fill('#exampleInputEmail1', 'E00009');
  await client.click('Back to the list');
  expect(client.element().querySelector('app-question')).not.toBeNull();
  await client.click('Leave');
  expect(client.element().querySelector('app-target-users')).toBeNull();
  vi.unstubAllGlobals();
});

it('asks before a rule is added once more whose answer got lost', async () => {
  const { client } = await openRules();
  const added = () => client.requests.filter(({ url }) => url.includes(Rules.AddRules));
  await client.click('New rule');
  await client.fill('#txtRuleName', 'Twice');
  // With `acts` the server does add the rule, but answers 504, so the page can't know whether it
  // worked.
  client.world.faults.push({ path: Rules.AddRules, times: 1, status: 504, acts: true, delay: 0 });
  await client.click('Save the rule');
  expect(client.text()).toContain('No answer came');
  await client.click('Save the rule');
  // The second click only asks. The list beside the question already shows the rule, which lets
  // the user see that the first try worked, and still only one request was made.
  expect(client.text()).toContain('Do it again?');
  expect(client.element().querySelector('app-list-page tbody')?.textContent).toContain('Twice');
  expect(added()).toHaveLength(1);
  client.element().querySelector<HTMLElement>('app-question .ant-btn-primary')?.click();
  await client.settle();
  // Adding once more is allowed when the user insists, and then the list really holds two rules of
  // the same name.
  expect(added()).toHaveLength(2);
  await client.click('Back to the list');
  expect(client.element().querySelectorAll('tbody tr [aria-label="Delete: Twice"]')).toHaveLength(
    2,
  );
});

it('says in the question that nothing was deleted, and deletes at the next try', async () => {
  const { client, rule, confirm } = await openRules();
  // Refuses the first deletion only. The question must stay open with the reason, so that its
  // button can be pressed again for the second try.
  client.world.faults.push({ path: Rules.DelRules, times: 1, status: 403, delay: 0 });
  client.element().querySelector<HTMLElement>('tbody [aria-label^="Delete"]')?.click();
  await client.settle();
  await confirm();
  const question = () => client.element().querySelector('app-question');
  expect(question()?.querySelector('[role=alert]')?.textContent).toMatch(/no rights/);
  expect(rule('First course')).toBeDefined();
  await confirm();
  expect(question()).toBeNull();
  expect(rule('First course')).toBeUndefined();
});

it('takes a rule for deleted that another tab has deleted already', async () => {
  const { client, confirm } = await openRules();
  client.element().querySelector<HTMLElement>('tbody [aria-label="Delete: First course"]')?.click();
  await client.settle();
  // Removes the rule from the live array while the question is open, so the server no longer knows
  // what it is asked to delete.
  const rules = badgeRulesOf(client.tenant);
  rules.splice(
    rules.findIndex(({ name }) => name === 'First course'),
    1,
  );
  await confirm();
  expect(client.element().querySelector('app-question')).toBeNull();
  expect(client.text()).toContain('Rules deleted successfully!!!');
  expect(client.text()).not.toContain('First course');
});

// Each row names a section, its block, the request to break and the message. The server deletes
// but answers 504; since the entry is gone, the page reports success instead of a failure.
it.each([
  ['Rule conditions', 'app-badge-conditions', Rules.RmvRuleCond, 'Rule Conditions deleted'],
  ['Who can earn it', 'app-target-users', Rules.RmvTargetUsers, 'Target User removed'],
])(
  'takes what is gone for deleted, though no answer came: %s',
  async (title, block, path, told) => {
    const { client, part, confirm } = await openRules();
    await client.click('First course');
    await part(title);
    client.world.faults.push({ path, times: 1, status: 504, acts: true, delay: 0 });
    // The last command of a row is the one that deletes.
    client.element().querySelector<HTMLElement>(`${block} .commands button:last-child`)?.click();
    await client.settle();
    await confirm();
    expect(client.element().querySelector('app-question')).toBeNull();
    expect(client.text()).toContain(`${told} successfully!!!`);
  },
);
