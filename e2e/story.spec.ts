/*
 * Plays one long story through the browser: an administrator hires a learner, prepares a course,
 * an exam, a path, a training, a mail and a badge, and hands them out; the learner then works
 * through them on a simulated phone. The steps share one world and run in order, since later ones
 * look up by name what earlier ones have saved, such as 'Lamp care' or 'Keepers of the light'.
 * Small helpers find buttons and fields by their labels. At the end the pages of the learner, the
 * manager and the administrator must agree on what was achieved.
 */
import { expect, type Locator, type Page } from '@playwright/test';
import { archive } from '#demo-server/archives';
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { World } from '#demo-server/world';
import { tenantOf } from '#testing/signed-calls';
import { test } from './test';

/** A course of one page, which sends its score at the end. */
const lampCare = archive(
  Object.entries({
    'imsmanifest.xml': `<manifest><organizations><organization><item identifierref="page"/>
      </organization></organizations><resources><resource identifier="page" href="lamp.html"/>
      </resources></manifest>`,
    'lamp.html': `<!doctype html><title>Lamp care</title><button>I know it all</button><script>
      const { API } = parent;
      API.LMSInitialize('');
      document.querySelector('button').onclick = () => {
        API.LMSSetValue('cmi.core.score.raw', '90');
        API.LMSSetValue('cmi.core.lesson_status', 'completed');
        API.LMSCommit('');
      };
    </script>`,
  }).map(([name, text]) => ({ name, bytes: Buffer.from(text) })),
);

/** A day as people type it. */
function typedDay(daysFromNow: number): string {
  // 86,400,000 milliseconds are 24 hours, so -1 gives yesterday and 2 the day after tomorrow.
  const day = new Date(Date.now() + daysFromNow * 86_400_000);
  // The British form puts the day first and pads it: 5 March 2030 becomes 05/03/2030.
  return day.toLocaleDateString('en-GB');
}

/** Opens a page of the administration by its place in the menu. */
async function openEntry(page: Page, world: World, address: string): Promise<void> {
  // The number in the address comes from this world's own menu, so the address given has to be
  // spelled exactly as the menu of the b2b tenant has it.
  const entry = menuOf(tenantOf(world, 'b2b')).find(({ PageUrl }) => PageUrl === address);
  await page.goto(`/admin/subpagelist/${entry?.MenuStructureID}/${address}`);
}

/**
 * Without `exact`, Playwright would take any button whose name contains the text: 'Add' would also
 * find 'Add a step'. A click on more than one match fails instead of taking the first.
 */
const press = (place: Locator | Page, name: string) =>
  place.getByRole('button', { name, exact: true }).click();
/**
 * Filling fails when two fields bear the label, so hidden ones are left out first. It replaces
 * what the field held before.
 */
const type = (place: Locator | Page, name: string, text: string) =>
  place.getByLabel(name, { exact: true }).filter({ visible: true }).fill(text);
/**
 * A box that is already ticked stays so, whereas a plain click would clear it.
 */
const tick = (place: Locator | Page, name: string) =>
  place.getByRole('checkbox', { name, exact: true }).check();

/**
 * The click toggles, so call this only for a section that is still closed; a second call would
 * fold it up again.
 */
const unfold = (page: Page, section: string) =>
  page.locator('summary', { hasText: section }).click();

/** Chooses from a list that opens below its field. */
async function choose(field: Locator, option: string): Promise<void> {
  await field.click();
  // The open list is searched for on the whole page, because it needn't stand inside the part
  // where its field is. Part of a label is enough for a match, and the first one in the document
  // wins.
  await field.page().locator('[popover]:popover-open label', { hasText: option }).first().click();
}

/**
 * Both conditions have to hold for the same element, which tells a list's field from other
 * elements with that label.
 */
const combobox = (place: Locator | Page, name: string) =>
  place.getByLabel(name, { exact: true }).and(place.getByRole('combobox'));

/**
 * Adds the designation 'Lamp keeper' before the user, whose form has to offer it. The badge rule
 * later names the same designation as the group that can earn the badge, and the code 'pia' is
 * what the later steps search for and sign in with.
 */
async function hireLearner(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'users/masterdata');
  await press(page, 'New value');
  const value = page.locator('form').filter({ has: page.getByText('What it is for') });
  await choose(combobox(value, 'Master'), 'Designation');
  await type(value, 'Name', 'Lamp keeper');
  await press(value, 'Save');
  // Waiting for the message matters: opening the next page at once could cut off the request that
  // saves. The other steps of the administrator wait for their last save in the same way.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible();

  await openEntry(page, world, 'users/details');
  await press(page, 'New user');
  const user = page.locator('app-details-editor');
  for (const [name, text] of Object.entries({
    'User code': 'pia',
    'First name': 'Pia',
    'Last name': 'Storm',
    'E-mail': 'pia.storm@example.com',
    'Mobile number': '0612345678',
    'Reporting authority': 'manager',
    Password: 'Lantern-2026',
  })) {
    await type(user, name, text);
  }
  // The masters are ticked before the values, one after another. 'Lamp keeper' is among the values
  // only because it was saved above.
  const masters = ['Region (required)', 'City', 'Department (required)', 'Designation'];
  const values = ['South', 'Rotterdam', 'Quay', 'Lamp keeper', 'Learners'];
  for (const name of [...masters, ...values]) await tick(user, name);
  await choose(combobox(user, 'Type'), 'User');
  await press(user, 'Save');
  await expect(page.getByText('User added')).toBeVisible();
}

/**
 * Switches on what later steps lean on: the download for `learnOffline`, the form for
 * `giveFeedback` and the certificate for the last look at the achievements.
 */
async function makeCourse(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'addmodifycourse');
  await type(page, 'Name', 'Lamp care');
  await type(page, 'Code', 'LAMP-1');
  await choose(combobox(page, 'Category'), 'Safety');
  await choose(combobox(page, 'Language'), 'English');
  await choose(combobox(page, 'Type'), 'Scorm Course');
  // The package is handed over from memory under a file name, so no file has to lie on the disk.
  await page.locator('app-course-file [type=file]').setInputFiles({
    name: 'lamps.zip',
    mimeType: 'application/zip',
    buffer: Buffer.from(lampCare),
  });
  await tick(page, 'Office');
  await type(page, 'Length in minutes', '10');
  // Yesterday, so that the course has begun whatever the hour is.
  await type(page, 'First day', typedDay(-1));
  // Fields in a closed section are hidden, and `type` and `tick` need visible ones, so each
  // section is opened before its fields are used.
  await unfold(page, 'Before and after');
  await tick(page, 'Learners say what they think');
  await choose(combobox(page, 'Feedback form'), 'Did it change anything?');
  await tick(page, 'Gives a certificate');
  await unfold(page, 'Who can open it');
  await tick(page, 'Active: learners can open it');
  await tick(page, 'Runs on phones');
  await tick(page, 'Can be downloaded to phones');
  await press(page, 'Save');
  await expect(page.getByText('The course was added.')).toBeVisible();
}

/**
 * Saves a question in a bank of its own, 'Lamps', and then an exam that takes this question from
 * it. With a single question of one mark and a passing score of 50 percent, the right answer gives
 * 100 percent and the wrong one 0, so one click in `passExam` decides.
 */
async function makeExam(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'assess/questionlist');
  await page.getByRole('link', { name: 'New question' }).click();
  const question = page.locator('form').filter({ has: page.getByLabel('Marks') });
  await choose(combobox(question, 'Type'), 'Normal');
  await choose(combobox(question, 'Category'), 'Loads');
  await type(question, 'Question bank', 'Lamps');
  await type(question, 'Marks', '1');
  await type(question, 'Question', 'When does a lamp burn?');
  await type(question, 'Option 1', 'At night');
  // Marks 'At night' as the right answer, which is the one `passExam` clicks.
  await question.getByRole('radio', { name: 'Option 1: Right' }).check();
  await press(question, 'Add another');
  await type(question, 'Option 2', 'Never');
  await press(question, 'Save');
  await expect(page.getByText('The question was saved.')).toBeVisible();

  await openEntry(page, world, 'assessment/edit');
  await type(page, 'Name', 'Lamp exam');
  await tick(page, 'Office');
  await press(page, 'Chosen one by one');
  await type(page, 'Find a question bank', 'Lamps');
  await tick(page, 'Lamps');
  await page.getByText('When does a lamp burn?').click();
  await type(page, 'Minutes for an attempt', '10');
  await type(page, 'Start', typedDay(-1));
  await type(page, 'End', typedDay(300));
  await type(page, 'Passing score in percent', '50');
  await type(page, 'Attempts until it locks', '3');
  await page.getByText('Highest Score').click();
  await choose(combobox(page, 'How marks are given'), 'Full marks Only on correct');
  for (const [name, text] of [
    ['Text for learners who pass', 'You know your lamps.'],
    ['Text for learners who fail', 'Read it again.'],
  ] as const) {
    // These texts are written in editors inside frames, which a search by label on the page
    // doesn't enter. The click puts the focus there, and the keyboard types wherever the focus is.
    await page.locator(`iframe[title="${name}"]`).click();
    await page.keyboard.type(text);
  }
  await press(page, 'Save');
  await expect(page.getByText('Assessment added successfully.')).toBeVisible();
}

/**
 * Needs the course and the exam to be saved already, as it chooses both by name. It makes two
 * steps of them, which is why the learner sees 50% after the course and 100% after the exam.
 */
async function makePath(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'blendedlearningpath/addmodify');
  await type(page, 'Name', 'Keepers of the light');
  await type(page, 'Description', 'How to keep a lamp burning.');
  // Both steps have fields with the same labels, such as 'Kind' and 'Topic', so each search is
  // confined to the body of one step. The numbers start at 1.
  const step = (n: number) => page.locator(`#step-${n}-body`);
  await choose(combobox(step(1), 'Kind'), 'Elearning');
  await choose(combobox(step(1), 'Topic'), 'Office');
  await choose(combobox(step(1), 'Course'), 'Lamp care');
  await tick(step(1), 'Completed');
  await press(page, 'Add a step');
  await choose(combobox(step(2), 'Kind'), 'Assessment');
  await choose(combobox(step(2), 'Topic'), 'Office');
  await choose(combobox(step(2), 'Assessment'), 'Lamp exam');
  await tick(step(2), 'Passed');
  await unfold(page, 'Once it is done');
  await tick(page, 'Gives a certificate');
  await press(page, 'Save');
  await expect(page.getByText('Learning Path Added Successfully.')).toBeVisible();
}

/**
 * The training's name is first added in a dialog and only then chosen on the page, where the
 * session gets its time, place and trainer.
 */
async function planTraining(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'classroomtraining/addmodifytraining');
  await page.getByRole('link', { name: 'New training', exact: true }).click();
  await press(page, 'New training name');
  const dialog = page.getByRole('dialog').filter({ has: page.getByText('Topic of the training') });
  await type(dialog, 'Training name', 'Lighting a lamp');
  await choose(combobox(dialog, 'Category'), 'Safety');
  await tick(dialog, 'Office');
  await press(dialog, 'Add');
  await choose(combobox(page, 'Training name'), 'Lighting a lamp');
  await choose(combobox(page, 'Category'), 'Safety');
  await choose(combobox(page, 'Language'), 'English');
  await type(page, 'Name of the session', 'At the lantern');
  for (const [name, time] of [
    ['Starts', '18:00'],
    ['Ends', '20:00'],
  ] as const) {
    // Start and end fall on the same day, from 18:00 to 20:00 two days ahead. `invite` searches
    // for exactly this day, so the two have to change together.
    await type(page, name, typedDay(2));
    await type(page, `${name}: time`, time);
  }
  await choose(combobox(page, 'Place'), 'Gatehouse');
  await type(page, 'Seats', '8');
  await press(page, 'Choose trainers');
  const trainer = page.getByRole('dialog').locator('li', { hasText: 'Tomas Okafor' });
  // This is a plain select element, which `selectOption` handles; `choose` is for lists that open
  // as a popover.
  await trainer.getByRole('combobox').selectOption('Primary');
  await trainer.getByRole('checkbox').check();
  await press(page, 'Use the chosen trainers');
  await press(page, 'Save');
  await expect(page.getByText('Training batch added successfully')).toBeVisible();
}

/**
 * Has to run before `assign`, whose mail uses this template: the test then expects 'Light the
 * lamp, Pia Storm' in the outbox, with the name in place of {{UserName}}.
 */
async function writeMail(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'communication/templates');
  await press(page, 'COURSE_ASSIGNED');
  // An option is found by its value or its full label, and the tick is part of the label here.
  await page.locator('app-language-texts select').first().selectOption('English ✓');
  await type(page, 'Subject', 'Light the lamp, {{UserName}}');
  await press(page, 'Save');
  await expect(page.getByText('The template was changed.')).toBeVisible();
}

/**
 * Saves the rule in stages, each with a button of its own: the rule, its condition, the badge and
 * the group. It runs before the learner starts, so that her course is completed under the rule.
 */
async function promiseBadge(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'badgerules');
  await press(page, 'New rule');
  await page.getByRole('textbox', { name: 'Name of the rule' }).fill('Keepers');
  await type(page, 'Valid from', typedDay(-1));
  await tick(page, 'Active');
  await press(page, 'Save the rule');
  await tick(page, 'Completed');
  // With only 'Lamp care' ticked and one object asked for, completing that course is enough to
  // meet the condition.
  await tick(page, 'Only the objects that are ticked here count');
  await tick(page, 'Lamp care');
  await type(page, 'How many of them', '1');
  await press(page, 'Save the condition');
  await unfold(page, 'The badge');
  await choose(combobox(page, 'The badge'), 'Fire warden');
  await press(page, 'Assign the badge');
  await unfold(page, 'Who can earn it');
  await page.getByRole('option', { name: 'Lamp keeper' }).click();
  await press(page, 'Add them');
  // This last stage is confirmed by the note about missing groups going away, not by a message.
  await expect(page.getByText('No groups yet')).toBeHidden();
}

/**
 * Gives Pia both the course by itself and the path that contains it, and asks for the mail that
 * the test looks for in the outbox.
 */
async function assign(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'interventions/assign');
  for (const [kind, name] of [
    ['Courses', 'Lamp care'],
    ['Learning paths', 'Keepers of the light'],
  ] as const) {
    // The kind is ticked first, since the search field used next is labelled after it, as in
    // 'Search here: Courses'.
    await tick(page, kind);
    await type(page, `Search here: ${kind}`, name);
    await tick(page, name);
  }
  await page.getByRole('textbox', { name: 'User code' }).fill('pia');
  // Confined to the main part of the page, so that a button of the same name elsewhere doesn't
  // count.
  await press(page.locator('main'), 'Search');
  await page.getByRole('row', { name: 'Pia Storm' }).getByRole('checkbox').check();
  await tick(page, 'Tell the users by e-mail');
  await press(page, 'Assign');
  await expect(page.getByText('Assigned successfully')).toBeVisible();
}

async function invite(page: Page, world: World): Promise<void> {
  await openEntry(page, world, 'searchtraining');
  // A locator is looked up anew at each click, so this one serves the search for trainings and
  // then the one for users.
  const search = page.locator('main').getByRole('button', { name: 'Search', exact: true });
  // The same day at both ends makes a range of one day, the one on which `planTraining` put the
  // session.
  await type(page, 'Takes place between', typedDay(2));
  await type(page, 'Takes place between: Until', typedDay(2));
  await search.click();
  await page.getByRole('row', { name: 'Lighting a lamp' }).getByRole('checkbox').check();
  await press(page, 'Assign');
  await type(page, 'Search text', 'Pia');
  await search.click();
  await page.getByRole('row', { name: 'Pia Storm' }).getByRole('checkbox').first().check();
  await press(page, 'Assign');
  await expect(page.getByText('Assigned Successfully for User(s) pia.')).toBeVisible();
}

/** Completes the path's course on a phone without a network, then connects it again. */
async function learnOffline(page: Page): Promise<void> {
  await page.getByRole('link', { name: 'Continue: Lamp care' }).click();
  await press(page, 'Download');
  await page.getByText('On this phone').waitFor(); // the whole client comes along, which takes its time
  // Cuts off every page of this browser context, so all that the course needs has to be on the
  // phone by now.
  await page.context().setOffline(true);
  await press(page.getByRole('dialog'), 'Close'); // "You are offline"
  await press(page, 'Start the course');
  const course = page.frameLocator('#offlinecourseHolder');
  // The course's button reports a score of 90 and the status 'completed', the values that the
  // reports are searched for at the end.
  await course.getByRole('button', { name: 'I know it all' }).click();
  await press(page, 'Done');
  await expect(page.locator('.page-head .state')).toContainText('Completed');
  // One of two steps is done, and the page has to work this out while there is no network.
  await expect(page.locator('app-paths-beside')).toContainText('50% of the path is done');
  await expect(page.locator('app-paths-beside')).not.toContainText('You need to');

  await page.context().setOffline(false);
  await press(page.getByRole('dialog'), 'Close'); // "You are online"
}

/**
 * Carries on from the course page where `learnOffline` ended, so it has to follow it on the same
 * page.
 */
async function passExam(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Next step' }).click();
  await press(page, 'Start the assessment');
  await page.getByText('At night').click();
  await press(page, 'Hand in');
  await expect(page.getByText('You know your lamps.')).toBeVisible();
  // The passing text alone isn't enough: the result has to have arrived before the next step
  // leaves this page.
  await expect(page.getByText('Your result has arrived.')).toBeVisible();
}

/** Gives the feedback that is asked for after a course. */
async function giveFeedback(page: Page): Promise<void> {
  await page.goto('/b2b/learningpath');
  await page.getByRole('link', { name: 'Keepers of the light' }).click();
  await page.getByRole('link', { name: 'Lamp care' }).click();
  await page.getByRole('link', { name: 'Give feedback' }).click();
  // The index counts from 0, so this takes the second option, whatever its wording.
  await page.getByLabel('How often do you use').selectOption({ index: 1 });
  await page.getByLabel('Would you take it again?').fill('Each night');
  await press(page, 'Send');
  await expect(page.getByText('Thank you')).toBeVisible();
}

async function acceptInvitation(page: Page): Promise<void> {
  await page.goto('/b2b/classroomtraining');
  await page.getByRole('link', { name: 'Lighting a lamp' }).click();
  await press(page, 'Accept');
  // The first 'Accept' only opens a question. The second is searched for inside that dialog,
  // because the page now has two buttons of this name.
  await press(page.getByRole('alertdialog'), 'Accept');
  await expect(page.locator('.page-head .state')).toContainText('Accepted');
}

/** How many courses the organisation has completed. */
async function completedCourses(page: Page): Promise<number> {
  await page.goto('/b2b/dashboard');
  // `~ dd` matches all later values in the list, and the first of them is the one that belongs to
  // this term.
  const figure = page.locator('dt', { hasText: 'Completed courses' }).locator('~ dd').first();
  // The figure has to be plain digits: a text such as '1,204' would become NaN.
  return Number(await figure.innerText());
}

test('a company teaches a lamp keeper, and every page tells the same of it', async ({
  signedInAs,
  world,
}) => {
  // Triples the time limit of the test.
  test.slow(); // a whole company's work
  const admin = await signedInAs('admin');
  await test.step('hires', () => hireLearner(admin, world));
  await test.step('makes a course', () => makeCourse(admin, world));
  await test.step('makes an exam', () => makeExam(admin, world));
  await test.step('makes a path', () => makePath(admin, world));
  await test.step('plans a training', () => planTraining(admin, world));
  await test.step('writes a mail', () => writeMail(admin, world));
  await test.step('promises a badge', () => promiseBadge(admin, world));
  await test.step('assigns', () => assign(admin, world));
  await test.step('invites', () => invite(admin, world));
  expect(world.outbox.map(({ subject, to }) => [to, subject])).toContainEqual([
    'pia.storm@example.com',
    'Light the lamp, Pia Storm',
  ]);
  // Taken before Pia starts, so that the end can ask for exactly one more, whatever the demo world
  // began with.
  const before = await completedCourses(admin);

  // Each sign-in gets a browser context of its own, so the administrator stays signed in and is
  // used again at the end.
  const pia = await signedInAs('pia');
  await pia.goto('/b2b/index?phone=android');
  await press(pia, 'Close'); // what the app may do on the phone
  await test.step('reads of it', async () => {
    await pia.getByRole('button', { name: 'Notifications' }).click();
    await pia.getByRole('link', { name: 'Keepers of the light' }).click();
    await pia.waitForURL('**/learningpath'); // the notice names the path, too
    await pia.getByRole('link', { name: 'Keepers of the light' }).click();
  });
  await test.step('learns without a network', () => learnOffline(pia));
  await test.step('is examined', () => passExam(pia));

  await test.step('says what she thinks', () => giveFeedback(pia));
  await test.step('answers the invitation', () => acceptInvitation(pia));
  await test.step('finds what is achieved', async () => {
    await pia.goto('/b2b/learningpath');
    await pia.getByRole('link', { name: 'Keepers of the light' }).click();
    await expect(pia.locator('main')).toContainText('100% done');
    await pia.goto('/b2b/accomplishments');
    for (const name of ['Lamp care', 'Lamp exam', 'Keepers of the light']) {
      await expect(pia.locator('main')).toContainText(name);
    }
    // Three, as many as the names looked for above.
    await expect(pia.getByRole('button', { name: 'My journey' })).toContainText('3');
    await press(pia, 'Badges');
    await expect(pia.locator('main')).toContainText('Fire warden');
    await press(pia, 'Certificates');
    // The exam isn't in this list, since only the course and the path were set to give a
    // certificate.
    for (const name of ['Lamp care', 'Keepers of the light']) {
      await expect(pia.getByRole('img', { name })).toBeVisible();
    }
  });
  await test.step('the manager sees it', async () => {
    const manager = await signedInAs('manager');
    await manager.goto('/b2b/report');
    await press(manager, 'Team performance');
    await choose(manager.locator('#team-item'), 'Lamp care');
    await press(manager, 'View Report');
    const row = manager.getByRole('row', { name: 'Pia Storm' });
    // `\s*` allows for cells whose texts follow each other with or without space between them.
    await expect(row).toContainText(/Lamp care\s*Completed\s*90/);
  });
  await test.step('the reports tell it', async () => {
    await openEntry(admin, world, 'reports/elearn/individual');
    await admin.getByRole('textbox', { name: 'User code' }).fill('pia');
    await admin.getByRole('button', { name: 'View Report' }).first().click();
    const row = admin.getByRole('row', { name: /Pia Storm.*Lamp care/ });
    await expect(row).toContainText(/Completed\s*90/);
    // The exam and the path don't count as courses: if the figure was 12 before, it has to be 13
    // now.
    expect(await completedCourses(admin)).toBe(before + 1);
  });
});
