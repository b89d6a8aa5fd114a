/*
 * Checks what becomes of a phone's tables and packages when a learner signs in, when everything is
 * erased and when one user's packages are. Each test lays JSON files on the disk of a test phone
 * and opens the app on it. It then publishes an event or asks for the course list, and looks at
 * the disk, at localStorage or at the requests that went out. Rows with IsSyn '0' are those that
 * the server doesn't have yet, and much here is about not losing them.
 */
import { DeviceError } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import type { ScormTableRow } from '#protocol/courses/device-records';
import type { CourseListFile } from '#protocol/courses/paths';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { DeviceCourses } from './device-courses';

/**
 * Gives null both for a file that isn't there and for an entry without text.
 */
const table = (phone: TestPhone, name: string) =>
  JSON.parse(phone.disk.entries.get(`data/${name}`) ?? 'null') as unknown;

/** `refused` is what the server doesn't take. */
async function openPhone(files: Record<string, unknown>, refused?: string) {
  const phone = new TestPhone();
  const client = new TestClient({
    user: 'learner',
    device: phone,
    stored: { SplashShowed: 'x', isFeedbackShown: 'x' },
  });
  const id = client.world.tenants[0]?.accounts[0]?.person.id ?? 0;
  for (const [name, content] of Object.entries(files)) {
    // The quotes go together with the placeholder, so that the id becomes a number: for 42,
    // "Ref_UserId":"{id}" turns into "Ref_UserId":42.
    const text = JSON.stringify(content).replaceAll('"{id}"', String(id));
    phone.disk.write(`data/${name}`, text);
  }
  // Set before the client opens, so that requests made while opening can be refused too.
  if (refused) client.world.faults.push({ path: refused, times: 9, status: 500, delay: 0 });
  await client.open('/b2b/elearn');
  return { client, phone };
}

const course = { id: 101, topicId: 11, name: 'Loads', Ref_UserId: '{id}', Ref_Domain_ID: 20184 };

it('sends at sign-in what was done offline, then fetches the list, without what was withdrawn', async () => {
  const done = { ...course, courseStatus: 'Completed', IsSyn: '0', Active: '1' };
  // The two rows differ only in their id, so the different Active values at the end come from the
  // fetched list alone.
  const courses = [done, { ...done, id: 9999 }];
  const { client, phone } = await openPhone({
    'courseList.json': { topics: [{ Topic_ID: 11, Ref_UserId: '{id}' }], courses },
  });
  client.get(EventBus).publish('signIn');
  await client.settle();
  const asked = client.requests.map(({ url }) => url.replace(/.*\/api\/|\?.*/g, ''));
  expect(asked).toContain('v1/courses/Status');
  // A missing Status would have the index -1, which any fetch would exceed; hence the check before
  // this one. The last fetch counts, since opening the page may have asked for the list already.
  expect(asked.lastIndexOf('v1/courses/Assigned')).toBeGreaterThan(
    asked.indexOf('v1/courses/Status'),
  );
  const stored = (table(phone, 'courseList.json') as CourseListFile).courses;
  const stateOf = (wanted: number) => stored.find(({ id }) => id === wanted);
  expect(stateOf(101)).toMatchObject({ IsSyn: '1', Active: '1' });
  expect(stateOf(9999)).toMatchObject({ IsSyn: '1', Active: '0' });
  expect(localStorage.getItem('LastSyncData')).not.toBeNull(); // from now on changes will do
});

it('asks for changes since the phone has its list, which somebody else may have asked for since', async () => {
  const known = { topics: [{ Topic_ID: 11, Ref_UserId: '{id}' }], courses: [course] };
  const { client } = await openPhone({ 'courseList.json': known });
  localStorage.setItem('LastSyncData', '03/05/2024 14:07');
  // Forgets the requests made while opening, so that asked[0] belongs to the call of list() below.
  client.requests.length = 0;
  await client.get(DeviceCourses).list();
  const asked = client.requests.filter(({ url }) => url.includes('v1/courses/GetLatest'));
  // The stored 03/05/2024 is sent with its year first, as 2024/03/05, whose slashes are encoded as
  // %2F.
  expect(asked[0]?.url).toContain('LastSyncDate=2024%2F03%2F05');
  expect(localStorage.getItem('LastSyncData')).toBe('03/05/2024 14:07');
});

it('asks once for the whole list, not each time for all changes, if that of the sign-in got lost', async () => {
  const known = { topics: [{ Topic_ID: 11, Ref_UserId: '{id}' }], courses: [course] };
  const { client } = await openPhone({ 'courseList.json': known }, 'v1/courses/Assigned');
  client.get(EventBus).publish('signIn');
  await client.settle();
  // From here on the server answers again; only the fetch at sign-in was lost.
  client.world.faults.length = 0;
  client.requests.length = 0;
  for (let i = 0; i < 2; i++) await client.get(DeviceCourses).list();
  // Keeps the query, unlike the first test, because the last check searches it too.
  const asked = client.requests.map(({ url }) => url.replace(/.*\/api\//, ''));
  expect(asked.filter((url) => url.startsWith('v1/courses/Assigned'))).toHaveLength(1);
  expect(asked.join()).not.toContain('2019');
});

it('keeps attempts that wait when it fetches the others', async () => {
  const waiting = { courseID: 101, userID: '{id}', SuspendData: 'page 7', IsSyn: '0' };
  const { client, phone } = await openPhone(
    { 'scormTable.json': [waiting] },
    'v1/Synchronization/PostScormData',
  );
  client.get(EventBus).publish('signIn');
  await client.settle();
  expect(localStorage.getItem('AssingedCourse')).toBe('true');
  const rows = table(phone, 'scormTable.json') as ScormTableRow[];
  const own = rows.filter(({ courseID }) => Number(courseID) === 101);
  // An array has to match in length as well, so the fetched rows have neither replaced the waiting
  // attempt nor doubled it.
  expect(own).toMatchObject([{ SuspendData: 'page 7', IsSyn: '0' }]);
  // Shows that other attempts did arrive; otherwise the check above would prove little.
  expect(rows.length).toBeGreaterThan(1);
});

// The refused upload keeps the course list unsent. The cart stays because it has an entry at all,
// while the wish list goes in spite of isSync '0', as only isDeleted '1' counts there. The folder
// onitsown is in no list of names to erase and is found through its entry in downloadManager.json.
it('erases nothing that the server doesn’t have yet', async () => {
  const { client, phone } = await openPhone(
    {
      'courseList.json': { topics: [], courses: [{ ...course, IsSyn: '0', IsDownloaded: '1' }] },
      'libraryList.json': [],
      'libraryList.json.damaged': [],
      'storedOfflineAddtoCard.json': [{ articleNos: '4' }],
      'offlineWishList.json': [{ isSync: '0', isDeleted: '0' }], // the server has it all
      'downloadManager.json': [{ FolderName: 'on its own', localPath: 'onitsown' }],
      'onitsown/x.html': 1,
    },
    'v1/courses/Status',
  );
  client.get(EventBus).publish('clearUserData');
  await client.settle();
  const left = [...phone.disk.entries].filter(([, text]) => text !== null);
  expect(left.map(([path]) => path)).toEqual([
    'data/courseList.json',
    'data/storedOfflineAddtoCard.json',
  ]);
  const { courses } = table(phone, 'courseList.json') as CourseListFile;
  // Packages are erased even if their table stays, so the row that is kept must no longer claim a
  // download.
  expect(courses[0]).toMatchObject({ IsSyn: '0', IsDownloaded: '0' });
});

it('keeps a wish list from which something was deleted offline', async () => {
  const entry = { isSync: '0', isDeleted: '1' };
  const { client, phone } = await openPhone({ 'offlineWishList.json': [entry] });
  client.get(EventBus).publish('clearUserData');
  await client.settle();
  expect(table(phone, 'offlineWishList.json')).toEqual([entry]);
});

it('leaves what it can’t read, and what a damaged table still holds', async () => {
  const { client, phone } = await openPhone({
    'libraryList.json': [],
    'learningpathList.json': [],
    'scormTable.json.damaged': [{ ...course, IsSyn: '0' }],
  });
  // Bound before the method is replaced, or the replacement would call itself and lose its disk.
  const read = phone.disk.read.bind(phone.disk);
  phone.disk.read = (path) => {
    // Only the code 'missing' counts as an empty file. Any other error means that the table may
    // hold something unsent, so it stays.
    if (path.endsWith('learningpathList.json')) throw new DeviceError('unavailable', path);
    return read(path);
  };
  client.get(EventBus).publish('clearUserData');
  await client.settle();
  const left = [...phone.disk.entries].filter(([, text]) => text !== null);
  // The unsent row in the damaged copy keeps scormTable.json, and with it the two status tables;
  // the empty libraryList.json goes. Sorting makes the order of writing irrelevant.
  expect(left.map(([path]) => path).sort()).toEqual([
    // Attempts stay together with their status and history.
    'data/UserCourseStatusDetails.json',
    'data/UserCourseStatusDetailsHistory.json',
    'data/learningpathList.json',
    'data/scormTable.json',
    'data/scormTable.json.damaged',
  ]);
});

// User 7 has the packages "a b", kept in the folder ab, and c. User 8 has c as well, so only ab
// may go.
it('erases the packages of one user, but for those that others need', async () => {
  const own = { Ref_UserId: 7, Ref_Domain_ID: 5 };
  const { client, phone } = await openPhone({
    'downloadManager.json': [
      { ...own, FolderName: 'a b' },
      { ...own, FolderName: 'c' },
      { ...own, Ref_UserId: 8, FolderName: 'c' },
    ],
    'downloadedpackeged/ab/x.html': 1,
    'downloadedpackeged/c/x.html': 1,
  });
  // The domain comes first, then the user, both as text although the rows hold numbers; they are
  // compared as strings.
  client.get(EventBus).publish('eraseUserofflineData', '5', '7');
  await client.settle();
  expect([...phone.disk.entries.keys()].filter((path) => path.endsWith('x.html'))).toEqual([
    'data/downloadedpackeged/c/x.html',
  ]);
});
