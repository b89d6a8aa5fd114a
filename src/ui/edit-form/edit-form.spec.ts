/*
 * Runs whole pages in a TestClient and checks how app-edit-form behaves there: what its bar offers
 * under which rights, when Enter submits, and when unsaved input leads to a question. Each test
 * opens its own client, since the user given to it decides the form's state. Faults go into the
 * client's world before the request that they should hit, so their place among the steps matters.
 */
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { common } from '#protocol/tenant-settings/paths';
import { chooseFile } from '#testing/choose-file';
import { TestClient } from '#testing/test-client';
import { warnsOfLoss } from '#testing/warns-of-loss';

it('keeps what is typed while nobody knows the rights, and asks for them again', async () => {
  const client = new TestClient({ user: 'admin' });
  const lost = { path: common.getUserMenuRoles, times: 3, status: 503, delay: 0 };
  client.world.faults.push(lost);
  await client.open('/admin/subpagelist/1/addmodifycourse');
  // Splitting gives two pieces only if the message stands there exactly once; a second copy would
  // give three.
  expect(client.text().split('Your account’s rights could not be loaded')).toHaveLength(2);
  await client.type('Name', 'Knots');
  expect(warnsOfLoss()).toBe(true);
  await client.click('Try again');
  expect(client.text()).not.toContain('could not be loaded');
  // The primary button is rendered only in the states "open" and "sent", so finding it proves that
  // the state is no longer "unknown".
  expect(client.element().querySelector('.action-bar .ant-btn-primary')).not.toBeNull();
  expect(document.querySelector<HTMLInputElement>('#name')?.value).toBe('Knots');
});

it.each([
  ['addmodifycourse', false],
  ['classroomtraining/categories', true],
])('sends a form by Enter only where it is short: %s', async (address, isShort) => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry(address);
  if (isShort) await client.click('New category');
  const faults = () => client.element().querySelectorAll('.ant-form-item-explain-error').length;
  // Some messages may show already, so only a rise in their number counts.
  const before = faults();
  await client.enter('app-edit-form .ant-input');
  // In a form marked `long`, `stay` cancels the key's default, `send` never runs and the number
  // stays. A short form is submitted while empty, which brings up its faults.
  expect(faults() > before).toBe(isShort);
});

it('says before the first field that somebody may only look, and who can change that', async () => {
  const client = new TestClient({ user: 'viewer' });
  await client.open('/admin/subpagelist/1/addmodifycourse');
  // Title and note are separate elements, so their texts may meet without a space. The pattern
  // also ties the note directly to the title.
  expect(client.text()).toMatch(/New course ?Your account may view this, but not change it/);
});

it('says that a save was refused because a right has gone', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.openEntry('classroomtraining/categories');
  await client.click('New category');
  await client.type('Category name', 'Weather');
  const refused = { path: paths.categoryListDetails, times: 1 };
  client.world.faults.push({ ...refused, status: 403, delay: 0 });
  await client.click('Save');
  expect(client.text()).toContain('An administrator who manages rights profiles can change that');
  expect(warnsOfLoss()).toBe(true);
});

const photo = new File([new Uint8Array([0x89, 0x50, 0x4e, 0x47])], 'me.png', { type: 'image/png' });

it.each([
  ['a photo', 'learner', '/b2b/user/profile', '#phone', chooseFile],
  [
    'a new topic',
    'admin',
    '/admin/subpagelist/105/faqadmin/addmodifyquestion',
    '#keywords',
    (client: TestClient) => client.fill('#topic-name', 'Ropes'),
  ],
])(
  'asks once before the form and %s beside it get lost',
  async (_, user, address, field, enter) => {
    const client = new TestClient({ user });
    await client.open(address);
    await client.fill(field, '123');
    await enter(client, photo);
    const { questions } = client.get(ConfirmDialogService);
    // The refusal has to come first: after "true" the page is gone, and there would be no button
    // left to press.
    for (const leaves of [false, true]) {
      client.element().querySelector<HTMLElement>('.action-bar .bordered_btn')?.click();
      // Both the form and what is beside it are unsaved here, yet exactly one question may be
      // waiting.
      await expect.poll(() => questions().length).toBe(1);
      expect(document.querySelector<HTMLInputElement>(field)?.value).toBe('123');
      questions()[0]?.answer(leaves);
      await expect.poll(() => location.pathname.includes(address)).toBe(!leaves);
    }
    await client.settle();
  },
);
