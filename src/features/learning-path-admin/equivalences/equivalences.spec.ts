/*
 * Drives the equivalence pages through a test client against the demo server, and checks what is
 * sent, stored or shown. A helper seeds the tenant's store, opens a page, and returns functions
 * that tick boxes and read the saved pairs from the recorded requests. Two cases work without that
 * helper: one sets equivalents in the form of a course, the other looks at the result as a
 * learner.
 */
import { attemptsOf, move, openAttempt } from '#demo-server/subjects/courses/courses';
import { equivalencesOf } from '#demo-server/subjects/learning-path-admin/equivalence-store';
import { AdminCourse } from '#protocol/course-admin/paths';
import { allFlags, type EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import { AdminLearningPath, equivalence } from '#protocol/learning-path-admin/paths';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';

const path = equivalence.addmodifyequivalence;

/**
 * The flags come from allFlags; a case that needs another value spreads the row and overrides the
 * flag.
 */
const row = (
  moduleCode: string,
  moduleID: number,
  equivalentModuleCode: string,
  equivalentModuleID: number,
  equivalenceapproch = 'SINGLESIDE',
): EquivalenceRow => ({
  moduleCode,
  moduleID,
  equivalentModuleID,
  equivalentModuleCode,
  equivalenceapproch,
  ...allFlags,
});

async function openPage(address: string, rows: readonly EquivalenceRow[] = []) {
  const client = new TestClient({ user: 'admin' });
  // Seeded before the page opens, as the list loads its rows then. Without rows the store is
  // emptied, so no demo data gets into the expectations.
  equivalencesOf(client.tenant).rows = rows;
  await client.openEntry(address);
  /** Ticks boxes in the list of modules or in that of their equivalents. */
  const tick = async (side: string, ...texts: string[]) => {
    // Looks the labels up afresh for each text and settles after each click, because ticking a
    // kind such as Courses can bring up the labels that the next text needs.
    for (const text of texts) {
      const labels = [...client.element().querySelectorAll<HTMLElement>(`${side} label`)];
      // A text without a label is passed over in silence, so a misspelt name shows only in a later
      // expectation.
      labels.find(({ textContent }) => textContent.trim() === text)?.click();
      await client.settle();
    }
  };
  // Gives one list for each save request, with pairs as text such as "Elearn 101 Assessment 73
  // SINGLESIDE". The flags are left out.
  const pairs = () =>
    client.requests
      .filter(({ url }) => url.endsWith(path))
      .map(({ body }) =>
        (body as { equivalence: readonly EquivalenceRow[] }).equivalence.map((one) =>
          [
            one.moduleCode,
            one.moduleID,
            one.equivalentModuleCode,
            one.equivalentModuleID,
            one.equivalenceapproch,
          ].join(' '),
        ),
      );
  return { client, pairs, tick };
}

it('saves each module with each that counts for it, and believes no failure', async () => {
  const { client, pairs, tick } = await openPage('equivalence');
  await client.click('Save');
  expect(client.text()).toContain('Tick at least one module');
  await tick('#only-one', 'Courses', 'Securing loads on trucks', 'Lift with your legs');
  await client.click('Save');
  // With modules but no equivalents, the refused save moves the focus into the second picker.
  expect(document.activeElement?.closest('#only-one1 app-module-picker')).not.toBeNull();
  // Course 102 is now on both sides, so one of the two pairs sets it equal to itself. The save
  // fails, and the page must not report success.
  await tick('#only-one1', 'Courses', 'Lift with your legs');
  await client.click('Save');
  expect(client.text()).toContain('Something went wrong');
  // The second click on Courses takes that kind out again. Two courses with two assessments then
  // make the four pairs.
  await tick('#only-one1', 'Courses', 'Assessments', 'Crane licence', 'Fire classes');
  expect(client.text()).toContain('Pairs to be saved: 4');
  await client.click('Save');
  const all = [
    'Elearn 101 Assessment 73 SINGLESIDE',
    'Elearn 101 Assessment 63 SINGLESIDE',
    'Elearn 102 Assessment 73 SINGLESIDE',
    'Elearn 102 Assessment 63 SINGLESIDE',
  ];
  // Looks at the last request only, since the failed save was recorded as well.
  expect(pairs().at(-1)).toEqual(all);
  expect(client.text()).toContain('The equivalence was saved.');
});

it('changes what the list hands over: direction and documents stay', async () => {
  const { client, pairs, tick } = await openPage('equivalencelist', [
    row('Elearn', 101, 'Assessment', 61, 'BOTHSIDE'),
    row('Elearn', 101, 'documents', 71, 'BOTHSIDE'),
  ]);
  await client.click('Securing loads on trucks');
  // The only change is assessment 63. Document 71 has no box to tick, yet it has to be sent too,
  // and the new pair has to take the stored direction.
  await tick('#only-one1', 'Fire classes');
  await client.click('Save');
  expect(pairs()).toEqual([
    [
      'Elearn 101 Assessment 61 BOTHSIDE',
      'Elearn 101 Assessment 63 BOTHSIDE',
      'Elearn 101 documents 71 BOTHSIDE',
    ],
  ]);
});

it('keeps what colleagues have added, taken out or turned round since the form was opened', async () => {
  const { client, tick } = await openPage('equivalencelist', [
    row('Elearn', 101, 'Assessment', 61),
    row('Elearn', 101, 'Elearn', 102),
  ]);
  await client.click('Securing loads on trucks');
  const store = equivalencesOf(client.tenant);
  // Changes the store behind the open form: 102 is taken out, 73 is added and the direction is
  // turned round.
  store.rows = [
    row('Elearn', 101, 'Assessment', 61, 'BOTHSIDE'),
    row('Elearn', 101, 'Assessment', 73, 'BOTHSIDE'),
  ];
  const stored = () =>
    store.rows.map((one) => `${one.equivalentModuleID} ${one.equivalenceapproch}`).toSorted();
  await tick('#only-one1', 'Fire classes');
  await client.click('Save');
  // 63 is the user's own addition and 73 the colleague's. 102 stays away although it is still
  // ticked in the form, because the user didn't add it.
  expect(stored()).toEqual(['61 BOTHSIDE', '63 BOTHSIDE', '73 BOTHSIDE']);
  // Takes 63 out, saves, and puts it back. Each save has to start from the one before, and 73,
  // which was never ticked in the form, has to survive both.
  await tick('#only-one1', 'Fire classes');
  await client.click('Save');
  await tick('#only-one1', 'Fire classes');
  await client.click('Save');
  expect(stored()).toEqual(['61 BOTHSIDE', '63 BOTHSIDE', '73 BOTHSIDE']);
});

it('saves an untouched equivalence with the flags that each of its parts has', async () => {
  // One flag differs between the two parts, so a save that gave both the flags of a single row
  // would fail here.
  const parts = [
    { ...row('Elearn', 101, 'Topic', 1), equivalentToElearn: false },
    row('Elearn', 101, 'Category', 1),
  ];
  const { client } = await openPage('equivalencelist', parts);
  await client.click('Securing loads on trucks');
  await client.click('Save');
  const saved = client.requests.findLast(({ url }) => url.endsWith(path))?.body;
  expect(saved).toMatchObject({
    equivalence: [{ equivalentToElearn: false }, { equivalentToElearn: true }],
  });
});

it('waits with saving until the lists with ticks are there', async () => {
  const { client } = await openPage('equivalencelist', [row('Elearn', 101, 'Assessment', 61)]);
  const list = AdminLearningPath.blended.getAssessmentName;
  // Lets the list of assessment names fail once. The form needs it for its ticks, so Save stays
  // disabled until the second attempt brings the list.
  client.world.faults.push({ path: list, times: 1, status: 500, delay: 0 });
  await client.click('Securing loads on trucks');
  const save = () =>
    [...client.element().querySelectorAll('button')].find(
      ({ textContent }) => textContent.trim() === 'Save',
    );
  expect(save()?.disabled).toBe(true);
  await client.click('Try again');
  expect(save()?.disabled).toBe(false);
});

it('ticks a course without the assessment of the same id', async () => {
  // Both modules have the id 101, so a list that told its rows apart by id alone would tick the
  // two together.
  const { client } = await openPage('equivalencelist', [
    row('Elearn', 101, 'Assessment', 61),
    row('Assessment', 101, 'Elearn', 102),
  ]);
  const boxes = () => [...client.element().querySelectorAll<HTMLInputElement>('tbody input')];
  boxes()[0]?.click();
  await client.settle();
  expect(boxes().map(({ checked }) => checked)).toEqual([true, false]);
});

it('lets a course say what counts for it', async () => {
  const client = new TestClient({ user: 'admin' });
  // The address takes the id encrypted, and encoded so that its characters fit into a path.
  const id = encodeURIComponent(encryptText('101'));
  await client.open(`/admin/subpagelist/1/addmodifycourse/${id}`);
  client.element().querySelector<HTMLElement>('#m_modal_message button')?.click();
  await client.settle();
  const block = () => client.element().querySelector('app-equivalenceapproach');
  const tick = async (text: string) => {
    const labels = [...(block()?.querySelectorAll('label') ?? [])];
    labels.find(({ textContent }) => textContent.trim() === text)?.click();
    await client.settle();
  };
  for (const text of ['Something else counts as this', 'Assessments', 'Fire classes'])
    await tick(text);
  await client.click('Save');
  const sent = client.requests.filter(({ url }) => url.endsWith(AdminCourse.addAdminCourse));
  // The equivalents travel within the course's own request. The row has no moduleID, and its codes
  // are in another case than those of the equivalence page.
  expect(sent.map(({ body }) => (body as { equivalence: unknown }).equivalence)).toEqual([
    [
      {
        moduleCode: 'ELEARN',
        equivalentModuleID: 63,
        equivalentModuleCode: 'assessment',
        equivalenceapproch: 'SINGLESIDE',
        ...allFlags,
      },
    ],
  ]);
  // The list must still find the title Courses for it, though the code was sent as ELEARN.
  await client.openEntry('equivalencelist');
  expect(client.text()).toContain('Securing loads on trucks Courses Unidirectional');
});

it('shows a learner what something else that he has done counts for', async () => {
  const client = new TestClient({ user: 'learner' });
  // Course 101 counts for course 102, so completing 101 has to show 102 as completed.
  equivalencesOf(client.tenant).rows = [row('Elearn', 102, 'Elearn', 101)];
  const learner = accountOf(client.world, 'b2b', 'learner');
  move(openAttempt(attemptsOf(client.tenant), learner, 101), 'completed');
  await client.open('/b2b/elearn');
  for (const name of ['Terminal safety', 'Loads']) {
    const links = [...client.element().querySelectorAll<HTMLElement>('app-learner-list a')];
    links.findLast(({ textContent }) => textContent.includes(name))?.click();
    await client.settle();
  }
  const links = [...client.element().querySelectorAll('app-learner-list a')];
  const course = links.find(({ textContent }) => textContent.includes('Lift with your legs'));
  expect(course?.textContent).toMatch(/completed/i);
});
