/*
 * Drives the course editor through its page against a demo server, and checks both the text on the
 * screen and the requests that went out. openEditor gives each test a client of its own, with
 * helpers that read the recorded requests anew at each call. Faults in the client's world delay or
 * fail a request, so they have to be in place before the step that sends it. Some tests also
 * change the demo server's records directly, to play a colleague or another tab.
 */
import { Router } from '@angular/router';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { archive } from '#demo-server/archives';
import { lacking } from '#demo-server/manners';
import { assignmentsOf } from '#demo-server/subjects/assignment/assignments';
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import { publishedOf } from '#demo-server/subjects/courses/published';
import type { World } from '#demo-server/world';
import { AdminAssessment } from '#protocol/assessments/paths';
import { AdminCourse } from '#protocol/course-admin/paths';
import { type CourseTopicList, elearn } from '#protocol/courses/paths';
import type { AdminCourseRecord } from '#protocol/course-admin/courses';
import { encryptText } from '#protocol/signing/encryption';
import { signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

/**
 * Opens the form for a new course with id 0, otherwise the course whose encrypted id stands in the
 * address. The retold replies and the faults are set before the page opens, so that its first
 * requests already meet them.
 */
async function openEditor(id = 0, retold?: World['retold'], ...faults: World['faults']) {
  const client = new TestClient({ user: 'admin' });
  client.world.retold = retold;
  client.world.faults.push(...faults);
  const words = id ? `/${encodeURIComponent(encryptText(String(id)))}` : '';
  await client.open(`/admin/subpagelist/1/addmodifycourse${words}`);
  // The message has to be read here, before the click below dismisses it.
  const message = client.element().querySelector('#m_modal_text')?.textContent.trim();
  // The name field must be missing exactly when a message is up or the id is above 4000, as with
  // 4711, which no course has. With id 0 and no message it must be there.
  expect(client.element().querySelector('#name') === null).toBe(message !== undefined || id > 4000);
  client.element().querySelector<HTMLElement>('#m_modal_message button')?.click();
  await client.settle();
  // A function rather than a list, so that expect.poll can call it until a request has arrived.
  // The records stand in the order in which they were sent.
  const saved = () =>
    client.requests
      .filter(({ url }) => url.endsWith(AdminCourse.addAdminCourse))
      .map(({ body }) => body as AdminCourseRecord);
  const uploads = () => client.requests.filter(({ url }) => url.includes(AdminCourse.singleFile));
  const drop = async (file: File) => {
    // A plain event with a dataTransfer attached stands in for a real drop; it carries nothing but
    // the files.
    const event = Object.assign(new Event('drop', { cancelable: true }), {
      dataTransfer: { files: [file] },
    });
    client.element().querySelector('.file')?.dispatchEvent(event);
    await client.settle();
  };
  return { client, drop, message, saved, uploads };
}

/**
 * Makes a zip with one page and a manifest's text under the given name. The text is the same each
 * time, so the name alone decides: "imsmanifest.xml" gives a package, "readme.txt" an archive that
 * is refused.
 */
const packageWith = (name: string) => {
  const page = { name: 'story.html', bytes: Buffer.from('Once') };
  const text = '<item identifierref="R"/><resource identifier="R" href="story.html"/>';
  const bytes = archive([page, { name, bytes: Buffer.from(text) }]);
  return new File([new Uint8Array(bytes)], 'story.zip', { type: 'application/zip' });
};

it('publishes a package, sends it once though the first save is refused, and learners find it', async () => {
  const { client, drop, saved, uploads } = await openEditor();
  await client.click('Save');
  // The nine are the fields that are filled in below: name, code, category, language, type, file,
  // topic, length and first day. Width and height are never typed here, so a new form must already
  // bring values for them.
  expect(client.element().querySelectorAll('.ant-alert-error li')).toHaveLength(9);
  await client.type('Name', 'Stories of the quay');
  await client.type('Code', 'c-101');
  await client.choose('category', 'Safety');
  await client.choose('language', 'English');
  await client.choose('type', 'Scorm Course');
  await drop(packageWith('imsmanifest.xml'));
  await client.tick('Office');
  await client.type('Length in minutes', '5');
  await client.type('First day', '05/01/2026');
  await client.tick('Active');
  await client.click('Save');
  expect(client.text()).toContain('Another course has this code');
  await client.type('Code', 'S-1');
  await client.click('Save');
  expect(client.text()).toContain('The course was added.');
  // The refusal concerned the code, not the package, so the second save has to make do with the
  // upload of the first.
  expect(uploads()).toHaveLength(1);
  // The refused save was recorded too, hence the last one. In the date the first two parts change
  // places and a time is added: 05/01/2026 goes out as 01-05-2026 11:59 PM.
  expect(saved().at(-1)).toMatchObject({
    courseStartDate: '01-05-2026 11:59 PM',
    singleCourseFilePath: 0,
    topicID: 2,
    courseActive: true,
  });

  // The course just added is taken to be the one with the highest id. Learners are only shown it
  // here through an assignment, so one is added before the learner's list is requested.
  const id = Math.max(...publishedOf(client.tenant).courses.keys());
  assignmentsOf(client.tenant).add(`learner CourseIDs ${id}`);
  const { body } = signedCalls(client.world, 'b2b', 'learner')('GET', elearn.getCourseList);
  const own = (body as CourseTopicList).courses.find(({ name }) => name.startsWith('Stories'));
  // The start file is the href of the resource in the manifest that packageWith wrote.
  expect(own).toMatchObject({
    name: 'Stories of the quay',
    courseStartFile: 'story.html',
    avgRating: '0.0',
  });
});

it('saves nothing with a zip that is no package', async () => {
  const { client, drop, message, saved } = await openEditor(101);
  expect(message).toBe('This course is assigned to 9 user(s)');
  // A stored course opens with its file kept, so this click takes the tick away and makes room for
  // a new file.
  await client.tick('Keep');
  const field = () => client.element().querySelector('app-course-file')?.textContent;
  // Name and type are those of a zip, so only a look at the content can tell that this is no
  // archive.
  await drop(new File(['no archive'], 'story.zip', { type: 'application/zip' }));
  await client.click('Save');
  expect(field()).toContain('Input file is not proper!!');

  // This one is a real archive, so the first complaint goes away, and it is refused only for
  // lacking a manifest.
  await drop(packageWith('readme.txt'));
  expect(field()).not.toContain('Input file is not proper!!');
  await client.click('Save');
  expect(client.text()).toContain('This ZIP file isn’t a SCORM package');
  // Covers both attempts: neither the broken archive nor the one without a manifest may lead to a
  // saved record.
  expect(saved()).toHaveLength(0);
});

it('changes the course of its address, whatever the reply lacks', async () => {
  // The demo server's reply comes without ref_CourseID, so the 107 in the saved record has to come
  // from somewhere else.
  const { client, saved } = await openEditor(107, lacking('ref_CourseID'));
  await client.click('Save');
  expect(saved()[0]).toMatchObject({ ref_CourseID: 107 });
});

it('brings the stored file back with the stored type', async () => {
  const { client, saved } = await openEditor(107);
  await client.tick('Keep');
  await client.choose('type', 'Video Course');
  // This is the stored type again, so CourseFile calls KeepOldPackage(true), which puts the stored
  // path back and sets the tick that was taken away above. Hence no package update is sent.
  await client.choose('type', 'Single File Course');
  await client.type('Name', 'Signals by hand');
  await client.click('Save');
  expect(saved()).toHaveLength(1);
  expect(saved()[0]).toMatchObject({
    singleCourseFilePath: 'media/crane-signals.pdf',
    isPackageUpdate: false,
    courseTypeID: 4,
    trainingID: 0,
  });
});

it('has the address of a film again once another type is taken back', async () => {
  const { client } = await openEditor();
  await client.choose('type', 'YouTube Course');
  await client.type('Address of the video', 'https://films.example/2');
  expect(client.text()).toContain('YouTube Course · https://films.example/2');
  await client.choose('type', 'Video Course');
  // The address is only hidden. Changing the type of a new course can empty the file but doesn't
  // touch the address, so it is still in the form on the way back.
  expect(client.text()).not.toContain('films.example');
  await client.choose('type', 'YouTube Course');
  const address = client.element().querySelector<HTMLInputElement>('#address');
  expect(address?.value).toBe('https://films.example/2');
});

it('asks for another film only when the present one isn’t kept', async () => {
  const { client, saved } = await openEditor(109);
  const address = () => client.element().querySelector<HTMLInputElement>('#address');
  expect(address()).toBeNull();
  await client.tick('Keep');
  // Giving up the kept film empties the file field but leaves the stored address in place, so the
  // user edits it instead of starting from nothing.
  expect(address()?.value).toMatch(/^http/);
  await client.type('Address of the video', 'https://films.example/2');
  await client.click('Save');
  expect(saved()[0]).toMatchObject({
    singleCourseFilePath: 'https://films.example/2',
    isPackageUpdate: true,
  });
});

it('adds a category over the form, and keeps what the server refuses', async () => {
  const { client } = await openEditor();
  await client.type('Name', 'Half a course');
  const dialog = () => client.element().querySelector<HTMLElement>('dialog[open]');
  const add = async (name: string) => {
    const field = dialog()?.querySelector('input');
    await client.fill(field, name);
    dialog()?.querySelector<HTMLElement>('.ant-btn-primary')?.click();
    await client.settle();
  };
  client.element().querySelector<HTMLElement>('[aria-label="New category"]')?.click();
  await client.settle();
  // The first test chooses a category "Safety", so this also shows that names are compared without
  // regard to case.
  await add('safety');
  expect(dialog()?.textContent).toContain('Another category has this name.');
  expect(dialog()?.querySelector('input')?.value).toBe('safety');
  await add('Weather');
  expect(dialog()).toBeNull();
  await client.choose('category', 'Weather');
  // The dialog lies over the form, and what was typed there before must survive both the refusal
  // and the reloaded categories.
  expect(client.element().querySelector<HTMLInputElement>('#name')?.value).toBe('Half a course');
});

it('shows no form without the stored course', async () => {
  const { client } = await openEditor(4711);
  expect(client.element().querySelector('app-load-failed')).not.toBeNull();
  expect(client.element().querySelector('form #name')).toBeNull();
});

it('asks before a page is left whose package is still on its way', async () => {
  const { client, drop, uploads } = await openEditor(101);
  await client.tick('Keep');
  await drop(packageWith('imsmanifest.xml'));
  // Status 200 with a delay lets the upload succeed, but late enough for the user to try to leave
  // meanwhile.
  client.world.faults.push({ path: AdminCourse.singleFile, times: 1, status: 200, delay: 400 });
  const saving = client.click('Save');
  // Waiting for the status line makes sure that saving is under way; leaving earlier would test
  // only an unsaved form.
  await expect.poll(() => client.element().querySelector('form [role=status]')).not.toBeNull();
  // Not awaited, because the navigation can't end before the question below is answered, and that
  // happens later in this same test.
  void client.get(Router).navigateByUrl('/admin/subpagelist/1/coursetopics');
  const { questions } = client.get(ConfirmDialogService);
  await expect.poll(() => questions()[0]?.message).toBe('LEAVE_UNSAVED');
  expect(questions()).toHaveLength(1);
  // The answer false means to stay. The save goes on regardless, and the package must not be sent
  // a second time.
  questions()[0]?.answer(false);
  await saving;
  expect(location.pathname).toContain('addmodifycourse');
  expect(uploads()).toHaveLength(1);
});

it('keeps what a colleague has changed while a package was on its way', async () => {
  const { client, drop, saved, uploads } = await openEditor(101);
  await client.tick('Keep');
  await drop(packageWith('imsmanifest.xml'));
  client.world.faults.push({ path: AdminCourse.singleFile, times: 1, status: 200, delay: 400 });
  const saving = client.click('Save');
  await expect.poll(() => client.element().querySelector('form [role=status]')).not.toBeNull();
  // The stored record changes after the editor has loaded it and before the save is sent. Passing
  // therefore requires the save to build on the record as it is after the upload.
  const { courses } = publishedOf(client.tenant);
  const course = courses.get(101);
  if (!course) throw new Error('There is no such course');
  const record = { ...course.record, courseDescription: 'For the night shift, too' };
  courses.set(101, { ...course, record });
  await saving;
  // The list has just one element, so this also fails if a second save is sent.
  await expect.poll(saved).toMatchObject([{ courseDescription: 'For the night shift, too' }]);
  expect(uploads()).toHaveLength(1);
});

it('lets nobody go without his answer whose package didn’t arrive', async () => {
  const { client, drop } = await openEditor(101);
  await client.tick('Keep');
  await drop(packageWith('imsmanifest.xml'));
  // Unlike in the test before the last, the delayed upload ends in an error, while the question
  // about leaving is still open.
  client.world.faults.push({ path: AdminCourse.singleFile, times: 1, status: 500, delay: 400 });
  const saving = client.click('Save');
  await expect.poll(() => client.element().querySelector('form [role=status]')).not.toBeNull();
  void client.get(Router).navigateByUrl('/admin/subpagelist/1/coursetopics');
  const { questions } = client.get(ConfirmDialogService);
  await expect.poll(() => questions()[0]?.message).toBe('LEAVE_UNSAVED');
  await expect.poll(() => client.text()).toContain('Something went wrong');
  // The failure must neither withdraw the question nor ask it twice; the user's own answer
  // decides.
  expect(questions()).toHaveLength(1);
  questions()[0]?.answer(false);
  await saving;
  expect(location.pathname).toContain('addmodifycourse');
});

it('asks before an entry is lost that can’t be taken yet', async () => {
  const { client } = await openEditor();
  // With 45 and 13 this is no date in either order of day and month, so the form can't take it as
  // a value. The typed text would still be lost, so leaving has to warn.
  await client.type('First day', '45/13/2027');
  expect(warnsOfLoss()).toBe(true);
  await client.type('First day', '');
  expect(warnsOfLoss()).toBe(false);
});

it('teaches a competency once, with the proficiencies on show', async () => {
  const { client, saved } = await openEditor(101);
  await client.choose('competency-type', 'On the quay');
  await client.choose('competency', 'Lifting');
  await client.tick('Knows');
  await client.tick('Teaches');
  await client.choose('competency-type', 'In the office');
  // Changing the type puts code and ticks aside in the component's map of earlier choices, and the
  // form starts empty for the new type.
  expect(client.element().querySelector('#competency')?.textContent).not.toContain('Lifting');
  await client.choose('competency-type', 'On the quay'); // which brings back what was ticked there
  // Ticks that aren't in a row yet count as unsaved, and for the same reason the component's check
  // stops the save below.
  expect(warnsOfLoss()).toBe(true);
  await client.click('Save');
  expect(client.text()).toContain('add what you have ticked to the list');
  expect(saved()).toEqual([]);
  await client.click('Add to the course');
  const press = async (selector: string) => {
    client.element().querySelector<HTMLElement>(`app-course-competencies ${selector}`)?.click();
    await client.settle();
  };
  await press('[aria-label="Change: Lifting"]');
  // The search leaves only "Teaches" on show. A new row would take just that one, but an edited
  // row counts all its competency's proficiencies, so P-1 stays beside P-2.
  await client.fill('app-course-competencies [type=search]', 'Teaches');
  await press('.bordered_btn'); // which takes nothing that the search hides
  await client.click('Save');
  // A single row also shows that the edited one was replaced, not added a second time.
  expect(saved()[0]?.ModuleCompetency).toEqual([
    {
      ModuleCode: 'ELEARN',
      CompetencyType: 'On the quay',
      CompetencyCode: 'C-01',
      CompetencyName: 'Lifting',
      ProficiencyCode: 'P-1,P-2',
      ProficiencyName: 'Knows,Teaches',
    },
  ]);
});

it('calls no competency gone while it can’t know that', async () => {
  // Passed to openEditor, so the very first request for the competencies fails and the catalogue
  // starts empty.
  const lost = { path: AdminAssessment.getCompetency, times: 1, status: 500, delay: 0 };
  const { client } = await openEditor(107, undefined, lost);
  const section = () => client.element().querySelector('app-course-competencies');
  const change = async () => {
    section()?.querySelector<HTMLElement>('[aria-label="Change: Lifting"]')?.click();
    await client.settle();
  };
  await change();
  expect(section()?.textContent).not.toContain('no longer offered');
  section()?.querySelector<HTMLElement>('app-failed-line button')?.click();
  await client.settle();
  // Pressed again because the first press found no type: the row stores the type's name, and its
  // id is looked up in the catalogue, which was empty then.
  await change();
  expect(section()?.querySelector('#competency')?.textContent).toContain('Lifting');
  expect(section()?.querySelector('app-tick-list :checked')).not.toBeNull();

  // Leaves an open tick that must outlast the failed reload below.
  await client.tick('Leads');
  section()?.querySelector<HTMLElement>('[aria-label="New type of competencies"]')?.click();
  await client.settle();
  await client.fill('dialog input', 'On deck');
  // Adding a type makes the catalogue load again, and this fault makes that load fail once. The
  // component then goes on with the catalogue it had.
  client.world.faults.push({ ...lost, times: 1 });
  await client.click('Add');
  expect(section()?.textContent).toContain('could not be loaded');
  expect(section()?.textContent).not.toContain('no longer offered');
  await client.click('Save');
  // The check sees open ticks only while the competency is found, so the refusal proves that the
  // old catalogue is still in use.
  expect(client.text()).toContain('add what you have ticked to the list');
});

it('says why a competency without levels can’t be added, until it has some', async () => {
  const { client } = await openEditor();
  const section = () => client.element().querySelector('app-course-competencies')?.textContent;
  await client.choose('competency-type', 'In the office');
  await client.choose('competency', 'Writing');
  expect(section()).toContain('This competency has no levels yet');
  const level = { CP_Mapping_Code: 'M-0', Competency_Code: 'C-10', Proficiency_Code: 'P-2' };
  // Goes straight into the demo server's data, so the page learns of it only by loading the
  // catalogue anew. It does that on coming back, as the chosen competency has no levels.
  frameworkOf(client.tenant).mappings.push(level); // in another tab
  await client.comeBack();
  expect(section()).not.toContain('This competency has no levels yet');
  await client.tick('Teaches');
  await client.click('Add to the course');
  expect(section()).toContain('· Teaches');
});

it('takes out one competency by a double click, not the next one too', async () => {
  const { client } = await openEditor(101);
  for (const competency of ['Lifting', 'Signalling']) {
    // The type has to be chosen in each round, since adding a row empties the whole form.
    await client.choose('competency-type', 'On the quay');
    await client.choose('competency', competency);
    await client.tick('Teaches');
    await client.click('Add to the course');
  }
  // In a click event, detail counts the clicks in a row: 1 for a single click, 2 for the second
  // half of a double click.
  const remove = async (competency: string, detail: number) => {
    client
      .element()
      .querySelector(`[aria-label="Remove: ${competency}"]`)
      ?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }));
    await client.settle();
  };
  const rows = () =>
    [...client.element().querySelectorAll('app-course-competencies strong')].map(
      ({ textContent }) => textContent,
    );
  await remove('Lifting', 1);
  // With the first row gone, the next one moves up under the pointer and gets the second click. It
  // must ignore that, yet obey the single click below.
  await remove('Signalling', 2);
  expect(rows()).toEqual(['Signalling']);
  await remove('Signalling', 1);
  expect(rows()).toEqual([]);
});
