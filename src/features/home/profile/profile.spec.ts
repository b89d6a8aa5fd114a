/*
 * Drives the profile page through a TestClient, for business users and for customers of the b2c
 * tenant, who have a single name and a form for changing their address or number. Most tests type,
 * click and then compare up to three places: the request that was sent, the account in the demo
 * world and the session in the client. Faults in the world stand for lost or refused answers, and
 * values are written straight into the storage where another tab or an earlier step would have
 * left them.
 */
import { demoPassword } from '#demo-server/demo-accounts';
import { newWorld } from '#demo-server/new-world';
import type { Account } from '#demo-server/world';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { EncryptedStorage } from '#core/encrypted-storage';
import { EventBus } from '#core/event-bus';
import { Leaving } from '#core/leaving';
import { ModalService } from '#core/modal.service';
import { OwnLook } from '#data/users/own-look';
import { userProfile } from '#protocol/home/paths';
import type { ContactChangeRequest, UserProfileRecord } from '#protocol/home/profile';
import { enAppSession } from '#protocol/session-keys';
import { chooseFile } from '#testing/choose-file';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';

/**
 * The bodies of the requests to a path, oldest first. The type is the caller's word and isn't
 * checked.
 */
const sent = <Body>({ requests }: TestClient, path: string) =>
  requests.filter(({ url }) => url.includes(path)).map(({ body }) => body as Body);

it('saves what the user changed, and keeps what the page doesn’t show', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/user/profile');
  await client.type('First name', 'José');
  await client.type('Middle name', '李');
  await client.choose('date-format', 'yyyy/mm/dd');
  await client.click('Save');

  expect(client.text()).toContain('Your profile was updated');
  const [record] = sent<UserProfileRecord>(client, userProfile.editProfile);
  const { person } = client.tenant.accounts.find(
    ({ person: { UserCode } }) => UserCode === 'learner',
  ) as { person: { Address: string; LastName: string } };
  // The address has no field that this test touches, but it must be in the record, or saving would
  // lose it. The chosen format has the number 2.
  expect(record).toMatchObject({ FirstName: 'José', DateFormateID: 2, Address: person.Address });
  const session = client.get(AppSessionObject);
  // The session joins the trimmed parts of the name with single blanks and leaves out empty ones.
  expect(session.text(enAppSession.full_name)).toBe(`José 李 ${person.LastName}`);
  // Format 2 is found at index 1 of dateFormats, since the numbers start at 1.
  expect(session.text(enAppSession.DateFormat)).toBe('yyyy/MM/dd');
});

it('keeps what the user has saved in another tab since the page opened', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/user/profile');
  client.get(EncryptedStorage).set(enAppSession.PhoneNumber, '0201234567'); // as that tab does
  await client.type('Middle name', 'Jan');
  await client.click('Save');
  const [record] = sent<UserProfileRecord>(client, userProfile.editProfile);
  // The number is newer than the page, and the user didn't touch its field, so the newer one wins
  // in the request and then shows in the field.
  expect(record).toMatchObject({ MiddleName: 'Jan', PhoneNumber: '0201234567' });
  expect(document.querySelector<HTMLInputElement>('#phone')?.value).toBe('0201234567');
});

// A new last name is sent alone and leaves the first name as it was. A new first name replaces all
// parts, since its field shows the whole name, so the last name becomes empty.
it.each([
  ['Last name', 'Berg', { FirstName: 'Omar', LastName: 'Berg' }],
  ['First name', 'Omar B. Fofana', { FirstName: 'Omar B. Fofana', LastName: '' }],
])('leaves alone what the sign-in didn’t tell, until a new %s comes', async (field, name, now) => {
  const client = new TestClient({ tenant: 'signup' });
  await client.open('/login');
  // Signs in through the form, so that the session holds just what this sign-in tells.
  await client.type('Username', 'employee');
  await client.type('Password', demoPassword);
  await client.click('Sign in');
  const account = accountOf(client.world, 'signup', 'employee');
  const before = account.person;
  await client.open('/b2b/user/profile');
  await client.choose('date-format', 'yyyy/mm/dd');
  await client.click('Save');
  // Compares the whole person, so a field that went out empty although the sign-in never told it
  // would show up here.
  expect(account.person).toEqual({ ...before, DateFormateID: 2, DateFormat: 'yyyy/MM/dd' });
  await client.type(field, name);
  await client.click('Save');
  expect(account.person).toMatchObject(now);
});

it('says that all is saved once the chosen language is there, and not in both', async () => {
  const textsIn = (language: string) => ({ LIBRARY: `Library in ${language}` });
  const client = new TestClient({ user: 'learner', world: { ...newWorld(), textsIn } });
  await client.open('/b2b/user/profile');
  const told = () => client.get(AlertService).latest();
  // Collects the latest message at the moment when the language changes.
  const before: unknown[] = [];
  client.get(EventBus).subscribe('changeLanguage', () => before.push(told()));
  await client.choose('language', 'Deutsch');
  await client.click('Save');
  // One change of language, and no message yet at that time. If it came earlier, it would show in
  // the old language first.
  expect(before).toEqual([null]);
  expect(client.text()).toContain('Ihr Profil ist aktualisiert.');
  expect(client.text()).toContain('Library in de'); // the menu, which the server writes
});

it('shows the menu in the language of the sign-in page once the server knows that', async () => {
  const textsIn = (language: string) => ({ LIBRARY: `Library in ${language}` });
  const client = new TestClient({ user: 'learner', world: { ...newWorld(), textsIn } });
  // Changes only the client's storage, so the server still writes the menu in the former language.
  client.get(EncryptedStorage).set(enAppSession.defaultLanguage, 'de');
  await client.open('/b2b/user/profile');
  expect(client.text()).not.toContain('Library in de');
  // The button already has its German name, as the page follows the storage. Saving tells the
  // server the language too.
  await client.click('Speichern');
  expect(client.text()).toContain('Library in de');
});

it('leads administrators to the administration', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.open('/b2b/user/profile');
  await client.click('Go to the administration');
  expect(location.pathname).toBe('/admin');
});

it('leads learners to their mails, not to the administration', async () => {
  const learner = new TestClient({ user: 'learner' });
  await learner.open('/b2b/user/profile');
  expect(learner.text()).not.toContain('Go to the administration');
  await learner.click('Get fewer e-mails');
  expect(learner.text()).toContain('Ask your training department');
});

it('says that nothing was saved without a name', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/user/profile');
  await client.type('First name', '');
  await client.click('Save');
  // Two messages are expected: one for the empty field and one for the whole form.
  expect(client.text()).toContain('Enter your name');
  expect(client.text()).toContain('Nothing was updated');
  expect(sent(client, userProfile.editProfile)).toEqual([]);
});

it('doesn’t let a customer’s name grow with each save', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/user/profile');
  await client.click('Save');
  // The second save starts from what the first one left in the session, where the name already
  // ends in a blank.
  await client.click('Save');
  const [first, second] = sent<UserProfileRecord>(client, userProfile.editProfile);
  // A customer's whole name is in FirstName. The blank at its end is trimmed and added again with
  // each save, so both requests are the same.
  expect(first?.MiddleName).toBe('');
  expect(second?.FirstName).toBe(first?.FirstName);
});

it('saves a photo and a mobile number that were changed before', async () => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  await client.open('/b2c/user/profile');
  // Typed before the number is changed and never saved by that, so it must still be there for the
  // last click.
  await client.type('Name', 'Ann Reed');
  await client.type('New mobile number', '0612345678');
  await client.click('Change');
  // The change succeeded, so the field is empty again, while the name above it stays.
  expect(document.querySelector<HTMLInputElement>('#new-mobile')?.value).toBe('');
  // A full address on a disk. The record gets only the part from "\Images" on.
  client.get(OwnLook).keepPhoto('\\\\disk\\Images\\new.png');
  await client.click('Save');
  const [record] = sent<UserProfileRecord>(client, userProfile.editProfile);
  const changed = { MobileNumber: '0612345678', UserImage: '\\Images\\new.png' };
  // The blank behind the name is part of how a customer's name is saved.
  expect(record).toMatchObject({ FirstName: 'Ann Reed ', ...changed });
});

// The last two columns are the status of the failed request and the number that must be there
// after saving.
it.each([
  ['saves the new mobile number whose answer got lost', 504, '0612345678'],
  ['saves the old mobile number when the new one was refused', 400, '0687654321'],
])('%s', async (_, status, saved) => {
  const client = new TestClient({ user: 'learner', tenant: 'b2c' });
  const account = accountOf(client.world, 'b2c', 'learner');
  account.person = { ...account.person, MobileNumber: '0687654321' };
  client.get(EncryptedStorage).set(enAppSession.MobileNumber, '0687654321');
  await client.open('/b2c/user/profile');
  const path = userProfile.sendRequest;
  // With 504 the change is carried out and only its answer is lost. With 400 nothing is changed.
  client.world.faults.push({ path, times: 1, status, acts: status > 500, delay: 0 });
  await client.type('New mobile number', '0612345678');
  await client.click('Change');
  // In both cases the session keeps the old number, as no reply has confirmed the new one.
  expect(client.get(AppSessionObject).text(enAppSession.MobileNumber)).toBe('0687654321');
  if (status > 500) await client.click('Change'); // the service sees nothing to change any more
  await client.click('Save');
  // After 504 the asked number stays stored, and the second attempt puts back that same number, so
  // saving sends it. After 400 the earlier empty value returns, and the old number is sent.
  // Without this, saving the profile would undo a change that the service had made.
  expect(account.person.MobileNumber).toBe(saved);
  expect(client.get(AppSessionObject).text(enAppSession.MobileNumber)).toBe(saved);
});

it('asks before a chosen photo gets lost, which “Save” doesn’t upload', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/user/profile');
  const photo = new File([new Uint8Array([0x89, 0x50, 0x4e, 0x47])], 'me.png', {
    type: 'image/png',
  });
  await chooseFile(client, photo, 'app-profile-photo');
  await client.click('Save');
  expect(client.text()).toContain('Your profile was updated');
  // The profile is saved, but the photo is still waiting, so leaving must ask.
  expect(await client.get(Leaving).reason()).toBe('LEAVE_UNSAVED');
  await client.click('Upload');
  expect(await client.get(Leaving).reason()).toBeUndefined();
});

it('sends a photo when told to, and no other than that which shows', async () => {
  const client = new TestClient({ user: 'learner' });
  await client.open('/b2b/user/profile');
  const choose = async (name: string, type: string) => {
    const field = client.element().querySelector('app-profile-photo input');
    const value = [new File([new Uint8Array([0x89, 0x50, 0x4e, 0x47])], name, { type })];
    // The list of files in an input can't be filled with a plain array, so the property is
    // replaced. It has to be configurable, as this happens three times.
    Object.defineProperty(field, 'files', { value, configurable: true });
    field?.dispatchEvent(new Event('change'));
    await client.settle();
  };
  const page = () => client.element().querySelector('app-profile-photo')?.textContent;
  await choose('first.png', 'image/png');
  // Finds the button only while a file is chosen. Otherwise the file field is the last child, and
  // the result is null.
  const cancel = () =>
    client.element().querySelector<HTMLButtonElement>('#profile__pic > button:last-child');
  cancel()?.click();
  await client.settle();
  expect(page()).not.toContain('Upload');

  await choose('second.png', 'image/png');
  await choose('third.gif', 'image/gif');
  // The refused file brings a message, but the second one stays chosen, as the upload below shows.
  expect(page()).toContain('third.gif: Choose a JPEG or PNG picture.');
  // Slows the upload down, so the test can look at the buttons while it runs.
  client.world.faults.push({ path: 'v1/User/SaveFile', times: 1, status: 200, delay: 300 });
  await client.click('Upload');
  // It would take the picture out of sight, but not back.
  expect(cancel()?.disabled).toBe(true);
  // The button disappears when the upload is done and the chosen file is cleared.
  await expect.poll(cancel).toBeNull();
  await client.settle();
  // The cancelled first file and the refused third one were never sent.
  expect(sent<FormData>(client, userProfile.saveFile)).toHaveLength(1);
  expect(client.get(OwnLook).user().photo).toMatch(/^Download\/User\/.*second\.png$/);
  // The message about the refused file goes away with the upload.
  expect(page()).not.toContain('third.gif');

  await client.click('Remove the photo');
  // The placeholder counts as no photo, so the button for removing goes too.
  expect(client.get(OwnLook).user().photo).toBe('./assets/app/media/img/user_icon.svg');
  expect(page()).not.toContain('Remove the photo');
});

// The number is how many requests go out. Empty fields and the user's own number are found in the
// client, but only the server can tell that an address is taken.
it.each<[{ email?: string; mobile?: string }, string, number]>([
  [{}, 'Enter a new e-mail address or mobile number', 0],
  [{ email: 'new@lighthouse.example' }, 'Sign in with it', 1],
  [{ mobile: '0612345678' }, 'Your mobile number was changed', 1],
  [{ mobile: '0687654321' }, 'This is already your mobile number', 0],
  [{ email: 'manager' }, 'Somebody else uses this e-mail address', 1],
])('asks for %j: %s', async ({ email = '', mobile = '' }, text, count) => {
  const world = newWorld();
  const { accounts } = tenantOf(world, 'b2c');
  // For "manager" this finds the account whose address is typed below. A real address matches no
  // user code, so it is typed as it stands.
  const other = accounts.find(({ person }) => person.UserCode === email);
  const own = accounts.find(({ person }) => person.UserCode === 'learner') as Account;
  // Gives the customer a known number before the client is made, so the fourth row can enter the
  // same one.
  own.person = { ...own.person, MobileNumber: '0687654321' };
  const client = new TestClient({ user: 'learner', tenant: 'b2c', world });
  await client.open('/b2c/user/profile');
  if (email) await client.type('New e-mail address', other?.person.Email ?? email);
  if (mobile) await client.type('New mobile number', mobile);
  await client.click('Change');
  expect(client.text()).toContain(text);
  expect(sent<ContactChangeRequest>(client, userProfile.sendRequest)).toHaveLength(count);
});

it('clears a phone only when it lets that happen', async () => {
  const phone = new TestPhone();
  const client = new TestClient({ user: 'learner', device: phone });
  // The phone refuses to clear its data, which makes the erasing fail.
  phone.clearCache = () => Promise.reject(new Error('refused'));
  await client.open('/b2b/user/profile');
  client.get(ModalService).close(); // closes the message about permissions
  await client.click('Clear the app’s data');
  // Erasing takes several steps before it fails, so this waits up to ten seconds for the message.
  await vi.waitFor(
    () => expect(client.get(ModalService).latest()?.text).toBe('Unable to clear app data.'),
    10_000,
  );
  // A failed erasing must end before the sign-out, or the user would be out with the data still on
  // the phone.
  expect(client.get(AppSessionObject).isSignedIn()).toBe(true);
});
