/*
 * Runs the course administration against a fresh demo world and checks what administrators and
 * learners get back. The first test sends signed calls from both roles to one world, so its steps
 * build on each other: the course is read, changed, deactivated and then offered for deletion. The
 * second test calls the upload and file functions directly, with hand-made calls that hold just
 * the fields these functions read.
 */
import { archive, readArchive } from '#demo-server/archives';
import { newWorld } from '#demo-server/new-world';
import { courseFile, storeCourseFile } from '#demo-server/subjects/course-admin/packages';
import { packages } from '#demo-server/subjects/courses/packages';
import type { Call, PageRequest } from '#demo-server/world';
import type { FoundCourse, StoredCourse } from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';
import { type CourseTopicList, elearn } from '#protocol/courses/paths';
import { signedCalls } from '#testing/signed-calls';

const files = (names: Readonly<Record<string, string>>) =>
  archive(Object.entries(names).map(([name, text]) => ({ name, bytes: Buffer.from(text) })));
/**
 * The item points to R2, so the start page has to be story.html, although a.html is the first
 * resource. Taking the first resource would name a page that the archive lacks.
 */
const manifest =
  '<item identifierref="R2"/><resource identifier="R1" href="a.html"/><resource identifier="R2" href="story.html"/>';

it('shows its learners a changed course, and no inactive one', () => {
  const world = newWorld();
  const admin = signedCalls(world, 'b2b', 'admin');
  const learner = signedCalls(world, 'b2b', 'learner');
  const details = `${AdminCourse.modifyCourse}107?Domain_ID=20184&Ref_Course_ID=107`;
  const [stored = {}] = admin('GET', details).body as StoredCourse[];
  expect(stored.assignedUserCount).toBe(9);
  // Reading and saving use different field names: courseTime goes back as CourseTime, and
  // ManagerFeedBack is replaced by two comma-separated texts.
  const { courseTime: CourseTime, ManagerFeedBack, ...record } = stored;
  const courseEndDate = '2099-01-01T12:00:00.000Z';
  const sent = { ...record, CourseTime, courseEndDate, managerFeedBackIDs: '' };
  const save = (change: object) =>
    admin('POST', AdminCourse.addAdminCourse, {
      ...sent,
      managerFeedBackPeriods: '',
      ...change,
    }).body;
  const seen = () =>
    (learner('GET', elearn.getCourseList).body as CourseTopicList).courses.find(
      ({ id }) => id === 107,
    );
  const before = seen();

  expect(save({ courseName: 'Lift with your legs' })).toBe('COURSENAMEALREADYEXISTS');
  // The date itself is valid; it is refused because it lies before the course's start.
  expect(save({ courseEndDate: '2020-01-01T12:00:00.000Z' })).toBe('DATEINVALID');
  expect(save({ courseName: 'Signals by hand' })).toBe('COURSEMODIFIED');
  // Comparing with the earlier view also proves that the two refused saves left nothing behind.
  expect(seen()).toEqual({ ...before, name: 'Signals by hand', CourseExpiredOn: '01/01/2099' });

  const status = `${AdminCourse.courseStatus}?Flag=CourseStatus&RefCourseID=107,108&IsActive=0`;
  expect(admin('POST', status).body).toEqual([
    { CourseStatus: 'C-107 deactivated successfully,C-108 deactivated successfully' },
  ]);
  expect(seen()).toBeUndefined();
  const found = admin('POST', AdminCourse.searchCourse, { CourseStatus: 'Inactive', Level: 'All' });
  // 901 and 902 were inactive from the start. Changed courses keep their place, because setting an
  // existing key of a Map does not move it.
  expect((found.body as FoundCourse[]).map(({ Course_ID }) => Course_ID)).toEqual([
    'C-107',
    'C-108',
    'C-901',
    'C-902',
  ]);
  const deletion = `${AdminCourse.courseStatus}?Flag=CourseDelete&RefCourseID=`;
  // Inactive courses can still be in use, so 107 stays while 901 goes.
  expect(admin('POST', `${deletion}107`).body).toEqual([{ CourseDelete: '0' }]);
  expect(admin('POST', `${deletion}901`).body).toEqual([{ CourseDelete: '1' }]);
});

// 5001 is 5000 plus the package's number, 1. Without a manifest the reply ends in 0, yet the files
// are kept and served.
it.each([
  [files({ 'imsmanifest.xml': manifest, 'story.html': 'Once' }), 'Courses/package-1|5001'],
  [files({ 'story.html': 'Once' }), 'Courses/package-1|0'],
  [files({ '../story.html': 'Once' }), 'Input file is not proper!!'],
  [Buffer.from('no archive'), 'Input file is not proper!!'],
])('takes a package, and serves what is in it %#', (bytes, Value) => {
  const world = newWorld();
  const file = { name: 'a.zip', type: 'application/zip', bytes: new Uint8Array(bytes) };
  const call = { file, query: new URLSearchParams('CourseType=SCORM'), world } as unknown as Call;
  expect(storeCourseFile(call)).toMatchObject({ Value });
  const url = new URL('http://localhost/Courses/package-1/story.html');
  const served = courseFile({ url, world } as PageRequest);
  const isKept = Value.startsWith('Courses');
  expect(served).toEqual(isKept ? { type: 'text/html', bytes: Buffer.from('Once') } : undefined);

  const download = new URL('http://localhost/Download/Offline/Courses/package-1/Story.zip');
  const reply = packages.beside?.[`GET /Download/Offline/Courses/`]?.({
    url: download,
    world,
  } as PageRequest);
  // Unpacking the download again shows that the file survives the round trip.
  const taken = reply && 'bytes' in reply && reply.bytes ? readArchive(reply.bytes) : undefined;
  expect(taken?.get('story.html')?.()).toEqual(isKept ? Buffer.from('Once') : undefined);
});
