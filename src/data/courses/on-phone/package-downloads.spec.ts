/*
 * Tests how packages are downloaded to and removed from a simulated phone, and what that leaves in
 * its JSON lists. openPhone writes the lists to the phone's disk, opens the app on it and returns
 * helpers that read the lists back or start a download. The tests then call PackageDownloads or
 * PhonePackages and compare the files on the disk with the records in the lists, since the two
 * have to agree. Several tests replace a method of the disk to bring about a failure at a chosen
 * moment.
 */
import type { DownloadManagerEntry } from '#protocol/courses/device-records';
import {
  type CourseListFile,
  type DeviceCourseRecord,
  SynchronizationModule,
} from '#protocol/courses/paths';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { CourseListStore } from '../course-list-store';
import { PackageDownloads } from './package-downloads';
import { PhonePackages } from './phone-packages';

/** Two learners share the phone; the first one is signed in. */
async function openPhone(
  courses: readonly Partial<DeviceCourseRecord>[],
  more: Record<string, unknown> = {},
  platform: 'android' | 'ios' = 'android',
) {
  const phone = new TestPhone(platform);
  // Stands in for real unpacking: the text of the archive becomes index.html in the same folder,
  // so data/a/1.zip yields data/a/index.html. A test can then tell from the text which package
  // lies there.
  phone.disk.unzip = (path: string): never => {
    const text = phone.disk.read(path);
    phone.disk.write(`${path.replace(/\/[^/]+$/, '')}/index.html`, text);
    return undefined as never;
  };
  const client = new TestClient({ user: 'learner', device: phone });
  const userID = client.world.tenants[0]?.accounts[0]?.person.id ?? 0;
  // The defaults come first, so a test can give a course another owner with its own Ref_UserId.
  const all = courses.map((one) => ({ Ref_UserId: userID, name: 'x', topicId: 1, ...one }));
  const files = { 'courseList.json': { topics: [], courses: all }, ...more };
  // The files have to be there before the app opens, because one test relies on what the app does
  // with them by itself. All contents go through JSON.stringify, so a page given as 'x' is stored
  // with its quotes; the tests look only at whether such a file exists.
  for (const [name, content] of Object.entries(files)) {
    phone.disk.write(`data/${name}`, JSON.stringify(content));
  }
  await client.open('/b2b/download');
  const read = (name: string) =>
    JSON.parse(phone.disk.entries.get(`data/${name}`) ?? 'null') as unknown;
  const list = () => read('courseList.json') as CourseListFile;
  const download = async (id: number, address: string, type = 'SCORM Course') => {
    // Makes the package available under its encoded address. encodeURI leaves '#' as it is, hence
    // the extra replacement: 'talk #3' becomes 'talk%20%233'.
    phone.disk.web.set(encodeURI(address).replace('#', '%23'), `package ${id}`);
    const wanted = { kind: 'course', id, userID, domainID: 5, name: 'x', type, address } as const;
    return client.get(PackageDownloads).download(wanted);
  };
  return { client, download, list, phone, read };
}

const course = (id: number, more: Partial<DeviceCourseRecord> = {}) => ({ id, ...more });
const pathsOf = ({ courses }: CourseListFile) => courses.map((one) => one.newUpdatedPath);

// The folder takes its name from the address where that is usable, without spaces: 'safe ty' gives
// 'safety'. Otherwise it is named after the course, as Elearn1. On iOS the packages lie directly
// in data, next to the lists, so a folder called scormTable.json or downloadedpackeged would clash
// with what may be there.
it.each([
  ['android', 'http://t/a/b/c/safe ty/1.zip', 'downloadedpackeged/safety'],
  ['android', 'http://t/media/1.zip', 'downloadedpackeged/Elearn1'],
  ['android', 'http://t/a/b/c/../1.zip', 'downloadedpackeged/Elearn1'],
  ['android', 'http://t/a/b/c/talk #3/1.zip', 'downloadedpackeged/Elearn1'],
  ['ios', 'http://t/a/b/c/safety/1.zip', 'safety'],
  ['ios', 'http://t/a/b/c/scormTable.json/1.zip', 'Elearn1'],
  ['ios', 'http://t/a/b/c/downloadedpackeged/1.zip', 'Elearn1'],
] as const)('on %s %s lies in %s', async (platform, address, folder) => {
  const { download, list } = await openPhone([course(1)], {}, platform);
  expect(await download(1, address)).toBe(true);
  expect(pathsOf(list())).toEqual([`data/${folder}`]);
});

it('names no file so that its path would end before the name does', async () => {
  const { download, list } = await openPhone([course(1)]);
  expect(await download(1, 'http://t/media/Radio #2.mp3', 'Audio Course')).toBe(true);
  // An audio course isn't unpacked, so its path ends with the file itself. The space and the '#'
  // are gone from the name, as a '#' in an address would start the fragment.
  expect(pathsOf(list())).toEqual(['data/downloadedpackeged/Elearn1/Radio2.mp3']);
});

it('keeps packages apart whose addresses name the same folder', async () => {
  const { download, list, phone } = await openPhone([course(1), course(2)]);
  const same = 'http://t/a/b/c/lessons';
  // Both start together, so neither can count on finding the other's finished files. In a shared
  // folder the second index.html would overwrite the first, and both courses would show the same
  // text.
  await Promise.all([download(1, `${same}/1.zip`), download(2, `${same}/2.zip`)]);

  const texts = pathsOf(list()).map((path) => phone.disk.entries.get(`${path}/index.html`));
  expect(texts).toEqual(['package 1', 'package 2']);
});

it('removes a package for all who share it, and nothing else of the same id', async () => {
  const localPath = 'downloadedpackeged/lessons';
  const here = { localPath, newUpdatedPath: `data/${localPath}`, IsDownloaded: '1' } as const;
  const entry = { courseid: 1, FolderName: 'lessons', localPath, IsDeleted: 0, Ref_Domain_ID: 5 };
  // Course 1 is there for two learners who share the folder, and course 2 has no package. The two
  // manager entries have the same courseid but differ in Module and folder.
  const { client, list, phone, read } = await openPhone(
    [course(1, here), course(1, { ...here, Ref_UserId: 99 }), course(2)],
    {
      [`${localPath}/index.html`]: 'x',
      'downloadedpackeged/paper/a.pdf': 'x',
      'downloadManager.json': [
        { ...entry, Module: 'Elearn', Ref_UserId: 98 },
        { ...entry, Module: 'Library', Ref_UserId: 98, localPath: 'downloadedpackeged/paper' },
      ],
      'LPWithCourseDetails.json': [
        { StepDetails: [{ ModuleID: 1, IsDownloadedOffline: '1', localPath }] },
      ],
    },
  );

  await client.get(PhonePackages).remove(localPath);

  expect(phone.disk.entries.has(`data/${localPath}/index.html`)).toBe(false);
  expect(phone.disk.entries.has('data/downloadedpackeged/paper/a.pdf')).toBe(true);
  const { courses } = list();
  // Both owners lose the download, while course 2 doesn't even gain the field.
  expect(courses.map((one) => one.IsDownloaded)).toEqual(['0', '0', undefined]);
  // The Elearn entry is marked as deleted; the Library entry with the same courseid isn't.
  expect((read('downloadManager.json') as DownloadManagerEntry[]).map((one) => one.IsDeleted)) //
    .toEqual([1, 0]);
  expect(read('LPWithCourseDetails.json')).toMatchObject([
    { StepDetails: [{ IsDownloadedOffline: '0', newUpdatedPath: '' }] },
  ]);
});

it('removes a package from a phone that has no room for its lists', async () => {
  const localPath = 'downloadedpackeged/lessons';
  const here = { localPath, newUpdatedPath: `data/${localPath}`, IsDownloaded: '1' } as const;
  const { client, list, phone } = await openPhone([course(1, here)], {
    [`${localPath}/index.html`]: 'x',
  });
  // Bound before the method is replaced, so that the replacement can still do the real removal.
  const remove = phone.disk.remove.bind(phone.disk);
  phone.disk.isFull = true;
  // Room appears once something in the package's folder has been removed. A removal that had to
  // write the lists first would never get that far.
  phone.disk.remove = (path) => {
    remove(path);
    if (path.includes(localPath)) phone.disk.isFull = false;
  };
  await client.get(PhonePackages).remove(localPath);
  expect(list().courses).toMatchObject([{ IsDownloaded: '0' }]);
  expect(phone.disk.entries.has(`data/${localPath}/index.html`)).toBe(false);
});

it('removes what was downloaded from a full phone, however small it is', async () => {
  const { client, download, list, phone } = await openPhone([course(1)]);
  await download(1, 'http://t/a/b/c/lessons/1.zip');
  const remove = phone.disk.remove.bind(phone.disk);
  phone.disk.isFull = true;
  // The reverse of the test before: deleting the package itself frees nothing here, and room
  // appears once some other path is removed.
  phone.disk.remove = (path) => {
    remove(path);
    if (!path.includes('lessons')) phone.disk.isFull = false;
  };
  await client.get(PhonePackages).remove('downloadedpackeged/lessons');
  expect(list().courses).toMatchObject([{ IsDownloaded: '0' }]);
});

it('lets a download begin anew that the app’s end has broken off', async () => {
  const localPath = 'downloadedpackeged/lessons';
  const { list, phone } = await openPhone([course(1, { IsDownloaded: 'pending', localPath })], {
    [`${localPath}/1.zip`]: 'half',
    'downloadManager.json': [
      {
        courseid: 1,
        Module: 'Elearn',
        DownloadStatus: 'pending',
        FolderName: 'lessons',
        localPath,
      },
    ],
  });

  // No test code starts this. Opening the app has to reset the pending course and delete the
  // half-loaded archive, so the test waits for the list to change.
  await vi.waitFor(() => expect(list().courses).toMatchObject([{ IsDownloaded: '0' }]));
  expect(phone.disk.entries.has(`data/${localPath}/1.zip`)).toBe(false);
});

it.each([
  ['the phone is full', true, 'no room left'],
  ['the file was withdrawn', false, 'can’t be found'],
])('says that %s, and leaves the phone as it was', async (_, isFull, text) => {
  const { client, download, list, phone } = await openPhone([course(1)]);
  await client.click('Close'); // what the app may do on the phone
  // Fails in one of two ways. On a full disk the write throws; otherwise the read does, because
  // data/x doesn't exist. The learner has to see a different message for each.
  phone.disk.download = () => {
    phone.disk.isFull = isFull;
    if (isFull) phone.disk.write('data/x', '');
    phone.disk.read('data/x');
  };
  const done = download(1, 'http://t/a/b/c/lessons/1.zip').then((isThere) => {
    // The disk has room again as soon as the download has answered, so that later writes don't
    // fail for the same reason.
    phone.disk.isFull = false;
    return isThere;
  });

  expect(await done).toBe(false);
  await client.settle();
  expect(document.body.textContent).toContain(text);
  // A path that is missing and one that is empty both join to an empty text, so either counts as
  // unchanged.
  expect(pathsOf(list()).join()).toBe('');
});

it('leaves a course on the phone when the same package can’t be had as a step of a path', async () => {
  const localPath = 'downloadedpackeged/lessons';
  const here = { localPath, newUpdatedPath: `data/${localPath}`, IsDownloaded: '1' } as const;
  const { client, list, phone, read } = await openPhone([course(1, here)], {
    [`${localPath}/index.html`]: 'x',
  });
  // openPhone fills in the learner's id, so it is known only now. That is why the two lists that
  // need it are written after the app has opened.
  const userID = Number(list().courses[0]?.Ref_UserId);
  const own = { Ref_UserId: userID, Ref_Domain_ID: 5, Ref_LearningPath_ID: 7 };
  const entry = {
    courseid: 1,
    FolderName: 'lessons',
    localPath,
    IsDownloaded: 1,
    Module: 'Elearn',
  };
  // Two steps with the same ModuleID, told apart by Step alone.
  const StepDetails = [
    { ...own, ModuleID: 1, Step: 'ELEARNING' },
    { ...own, ModuleID: 1, Step: 'ASSESSMENT' },
  ];
  phone.disk.write('data/downloadManager.json', JSON.stringify([{ ...entry, ...own }]));
  phone.disk.write('data/LPWithCourseDetails.json', JSON.stringify([{ ...own, StepDetails }]));
  const address = 'http://t/a/b/c/lessons/gone.zip';
  const step = { kind: 'step', id: 1, pathID: 7, userID, domainID: 5 } as const;

  // Nothing was put on the simulated web under this address, so the download fails. It names the
  // folder lessons, which the course already uses, and cleaning up after the failure must not
  // empty that folder.
  const isThere = await client.get(PackageDownloads).download({ ...step, name: 'x', address });

  expect(isThere).toBe(false);
  expect(phone.disk.entries.has(`data/${localPath}/index.html`)).toBe(true);
  expect(list().courses).toMatchObject([{ IsDownloaded: '1' }]);
  // The entry still stands for the course's package, so it ends as done and not as deleted.
  expect(read('downloadManager.json')).toMatchObject([{ DownloadStatus: 'Done', IsDeleted: 0 }]);
  const [path] = read('LPWithCourseDetails.json') as { StepDetails: object[] }[];
  expect(path?.StepDetails[0]).toMatchObject({ IsDownloadedOffline: '0' });
  expect(path?.StepDetails[1]).toEqual(StepDetails[1]); // an assessment of the same number
});

it('leaves a file to whoever has it when somebody else can’t get it', async () => {
  const localPath = 'downloadedpackeged/lessons';
  const file = `data/${localPath}/paper.pdf`;
  const here = { localPath, newUpdatedPath: file, IsDownloaded: '1', Ref_UserId: 99 } as const;
  const entry = { courseid: 1, FolderName: 'lessons', localPath, IsDeleted: 0, Module: 'Elearn' };
  const { client, list, phone } = await openPhone([course(1), course(1, here)], {
    [`${localPath}/paper.pdf`]: 'x',
    'downloadManager.json': [{ ...entry, Ref_UserId: 99, Ref_Domain_ID: 5 }],
  });
  // The first course belongs to the signed-in learner; the second, with the file, belongs to user
  // 99.
  const { Ref_UserId: userID = 0 } = list().courses[0] ?? {};
  const item = { kind: 'course', id: 1, userID, domainID: 5, name: 'x' } as const;
  const address = 'http://t/a/b/c/lessons/paper.pdf';

  // Called directly, because the download helper would make the address available. The file that
  // can't be had would get the same folder and name as the one user 99 has.
  expect(await client.get(PackageDownloads).download({ ...item, address })).toBe(false);

  expect(phone.disk.entries.has(file)).toBe(true);
});

it('keeps apart what two tenants call by the same number', async () => {
  const localPath = 'downloadedpackeged/Elearn1';
  const entry = { courseid: 1, FolderName: '', localPath, IsDeleted: 0, Module: 'Elearn' };
  const { download, list } = await openPhone([course(1)], {
    'downloadManager.json': [{ ...entry, Ref_UserId: 99, Ref_Domain_ID: 6 }],
  });
  // This address offers no folder name, so the choice falls on Elearn1. An entry of domain 6
  // already holds that folder, and the download for domain 5 gets Elearn1-5 instead.
  expect(await download(1, 'http://t/media/1.zip')).toBe(true);
  expect(pathsOf(list())).toEqual([`data/${localPath}-5`]);
});

it('shows a course as downloaded when an older answer about it comes late', async () => {
  const { client, download } = await openPhone([course(101, { IsDownloaded: '0' })]);
  const store = client.get(CourseListStore);
  // The request succeeds, but its answer comes half a second late, and so after the download.
  const late = { path: SynchronizationModule.getScormData, times: 1, status: 200, delay: 500 };
  client.world.faults.push(late);

  const refreshed = store.refreshCourse(101);
  // The refresh must have been sent before the download begins; otherwise its answer wouldn't be
  // the older one.
  await vi.waitUntil(() => client.requests.at(-1)?.url.includes(late.path));
  await download(101, 'http://t/a/b/c/lessons/1.zip');
  await refreshed;

  // The late answer knows nothing of the download and must not set the course back to '0'.
  expect(store.course(101, 'own')).toMatchObject({ IsDownloaded: '1' });
});
