/*
 * Runs the course page against a test client and a test phone. The first test opens the route with
 * several start addresses and expects only the one in the download's folder to play. The second
 * launches a course online and follows a value that it sets to the server.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { LaunchScormComponent } from './launchscorm.component';

const folder = 'data/downloadedpackeged/lessons';

// The refused addresses climb out of the folder, do so in encoded form, lie in a neighboring
// folder, or belong to another site.
it.each([
  [`${folder}/index.html`, true],
  [`${folder}/../other/index.html`, false],
  [`${folder}/%2e%2e/index.html`, false],
  ['data/downloadedpackeged/other/index.html', false],
  ['https://elsewhere.example/index.html', false],
])('plays %s: %s', async (start, isAllowed) => {
  const device = new TestPhone();
  // The stage needs a package window that it can end, and this one ends at once.
  device.showPackage = () => ({ end: () => Promise.resolve() });
  const client = new TestClient({ user: 'learner', device });
  const userID = client.tenant.accounts.find(({ person }) => person.UserCode === 'learner')?.person
    .id;
  // The owner, the flag "1" and the folder must all fit, or even the allowed address wouldn't
  // play.
  const course = { id: 101, Ref_UserId: userID, IsDownloaded: '1', newUpdatedPath: folder };
  const courses = [{ ...course, name: 'Loads', topicId: 11 }];
  const row = { courseID: 101, userID, cmiID: 0, communicationID: 0 };
  device.disk.write('data/courseList.json', JSON.stringify({ topics: [], courses }));
  device.disk.write('data/scormTable.json', JSON.stringify([row]));
  const id = client.get(EncryptedStorage).addressId(101);
  // These are matrix parameters, hence the semicolons. The start address is encoded once more, so
  // "%2e" travels as "%252e" and reaches the page as "%2e" again.
  const words = ['Offline=Offline', `courseId=${encodeURIComponent(id)}`];

  await client.open(
    `/launchscorm;${words.join(';')};offlineCourseURL=${encodeURIComponent(start)}`,
  );

  await vi.waitFor(() =>
    expect(client.text()).toContain(isAllowed ? 'Loads' : 'There is no course to play here'),
  );
  expect(document.querySelector('#url-wrapper') !== null).toBe(isAllowed);
  // A refused course has no stage, so there is nothing to close.
  if (!isAllowed) return;
  await client.click('Done');
  await vi.waitFor(() =>
    expect(location.pathname).toMatch(/^\/b2b\/elearn\/courses\/.+\/details\//),
  );
});

it('tells the server what a course sets online', async () => {
  const client = new TestClient({ user: 'learner' });
  const page = await client.show(LaunchScormComponent);
  await page.launchCourse(101, '/Courses/securing-loads/index.html');
  // Drops the requests of the launch, so that the check below sees only what the course sets.
  client.requests.length = 0;
  const api = window.API;

  // The answer comes before the request is through, which is why the test settles afterwards.
  expect(api?.LMSSetValue('cmi.core.lesson_location', '3')).toBe('true');
  await client.settle();

  expect(client.requests.map(({ body }) => body)).toMatchObject([
    { parameter: 'cmi.core.lesson_location', value: '3', interactionid: '' },
  ]);
  expect(api?.LMSGetValue('cmi.core.lesson_location')).toBe('3');
});
