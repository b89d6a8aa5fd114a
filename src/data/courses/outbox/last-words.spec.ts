/*
 * Checks that what a course window stored or posted last is what the server holds once the window
 * has closed. `openCourse` starts a demo world and a phone with the course open, and returns
 * helpers that play both the window's storage and its own posts. A test stores and posts first,
 * then closes, and reads `saved` last, because closing lets the remaining timers run.
 */
import { newWorld } from '#demo-server/new-world';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { placeOf } from '#protocol/course-run/join';
import type { ScormInitializeReply } from '#protocol/course-run/scorm';
import { nameOf } from '#protocol/course-run/waiting-progress';
import { courseAddress } from '#testing/learning-address';
import { accountOf, signedCalls } from '#testing/signed-calls';
import { TestClient } from '#testing/test-client';
import { PhoneWithWindow } from '#testing/test-phone';

/** A course that a phone's window shows: what it stores there, and what it posts itself. */
async function openCourse(userCode = 'learner') {
  // The faked clock also moves on with real time, so timeouts during the opening run out without
  // being advanced by hand.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const device = new PhoneWithWindow();
  const stored = { SplashShowed: 'x', isFeedbackShown: 'x' };
  const world = newWorld();
  // Renames the account before the client uses it; the later lookups go by the new code.
  Object.assign(accountOf(world, 'b2b', 'learner').person, { UserCode: userCode });
  const client = new TestClient({ user: userCode, device, stored, world });
  await client.open(courseAddress(client, 11, 101));
  const { id: studentId } = accountOf(world, 'b2b', userCode).person;
  const { domainID } = client.tenant;
  const ask = signedCalls(world, 'b2b', userCode);
  const reply = ask('POST', 'v1/Scorm/InitializeUser', { studentId, domainID, courseId: 101 });
  const [{ communicationid } = {}] = reply.body as ScormInitializeReply[];
  const owner = { domainID: String(domainID), userCode };
  const entry = { kind: 'record', owner, of: communicationid ?? '' } as const;
  const name = nameOf(entry);
  const recordOf = (values: object) => ({
    domainid: String(domainID),
    userCode,
    courseID: '101',
    communicationid,
    obj: { 'cmi.core.lesson_status': 'incomplete', ...values },
    interactionid: '',
  });
  await client.click('Start the course');
  device.show('loadstop', '');
  /** Stores a place as the window does; `sent` are those that it has posted. */
  const write = (place: string, sent: readonly string[] = []) => {
    const text = JSON.stringify(recordOf({ 'cmi.core.lesson_location': place }));
    // The empty place comes first, as nothing was posted at the start: `write('5', ['4', '5'])`
    // gives the places '', '4' and '5'.
    const base = ['', ...sent].map((one) => placeOf({ 'cmi.core.lesson_location': one }));
    device.stored
      .set('communicationid', String(communicationid))
      .set('UserKeyValues', text)
      .set(name, JSON.stringify({ ...entry, name, text, base, at: Date.now() }));
  };
  return {
    device,
    write,
    store: async (place: string) => {
      write(place);
      await vi.advanceTimersByTimeAsync(5100);
    },
    // Goes straight to the demo server, past the app, as a window's own post does.
    post: (values: object) => ask('POST', 'v1/Scorm/UserKeyValues', recordOf(values)),
    close: async () => {
      device.show('exit', '');
      // Longer than the 1500 ms for which `LastWords.listen` holds back the app's copy.
      await vi.advanceTimersByTimeAsync(5100);
      await client.settle();
    },
    saved: () => attemptsOf(client.tenant).get(`${studentId} 101`)?.values,
  };
}

// The app's copy has place 4 and no session time. The post adds a newer place or a time, and
// sending the older copy afterwards must not undo either.
it.each([{ 'cmi.core.lesson_location': '5' }, { 'cmi.core.session_time': '00:10:00' }])(
  'lets %o stand, which a phone’s course window sent last',
  async (last) => {
    const { close, post, saved, store } = await openCourse();
    await store('4');
    post({ 'cmi.core.lesson_location': '4', ...last });
    await close();
    expect(saved()).toMatchObject(last);
  },
);

it('keeps the last page that a window has sent while the app was reading the one before', async () => {
  const { close, device, post, saved, store, write } = await openCourse();
  // Bound before the replacement, which would otherwise call itself.
  const read = device.stored.get.bind(device.stored);
  device.stored.get = (key) => {
    const value = read(key);
    // The window moves on in the middle of the app's reading: the id was fetched before page 5 is
    // stored and posted, the record may be read after it.
    if (key === 'communicationid' && value) {
      write('5', ['4', '5']);
      post({ 'cmi.core.lesson_location': '5' });
    }
    return value;
  };
  await store('4');
  await close();
  expect(saved()).toMatchObject({ 'cmi.core.lesson_location': '5' });
});

// Nothing is posted here, so page 4 has to come from the app's copy. The apostrophe tries a user
// code that needs care wherever it becomes part of a name or text.
it.each(['learner', "o'neil"])(
  'sends what the course window on the phone of %s could not send itself',
  async (userCode) => {
    const { close, saved, store } = await openCourse(userCode);
    await store('3');
    await store('4');
    await close();
    expect(saved()).toMatchObject({ 'cmi.core.lesson_location': '4' });
  },
);
