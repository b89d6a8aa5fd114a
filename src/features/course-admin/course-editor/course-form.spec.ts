/*
 * Checks the way of a course from the stored record through the form's values to the record that a
 * save sends, along with the merge of colleagues' changes and the rules for faults, addresses,
 * packages and file sizes. The tests of records and faults spread a small change over what
 * readCourse makes of a stored or an empty course, so that the rest of the form keeps plausible
 * values.
 */
import { seedRecord } from '#demo-server/subjects/courses/demo-records';
import type { StoredCourse } from '#protocol/course-admin/courses';
import { courseFaults } from './course-faults';
import { courseFileRule, isWebAddress, packageIn } from './course-files';
import { courseOverLatest, courseRecord, readCourse } from './course-form';

/**
 * The seed's start date counts as day before month: "05/01/2026" has to come out as 5 January in
 * the first test.
 */
const package101: StoredCourse = {
  ...seedRecord(
    {
      id: 101,
      topicId: 11,
      name: 'Loads',
      type: 'SCORM Course',
      launchURL: 'Courses/loads',
      courseStartFile: 'old.html',
      courseStartDate: '05/01/2026',
      Course_Time: 12,
    },
    0,
    20184,
  ),
  assignedUserCount: 3,
  equivalence: [
    {
      moduleCode: 'ELEARN',
      equivalentModuleID: 7,
      equivalentModuleCode: 'ELEARN',
      equivalenceapproch: 'SINGLESIDE',
    },
  ],
};

// Both types have to go back as packages, because a kept file takes isScorm from the stored course
// and not from the type's number.
it.each([2, 21])('sends a stored package of type %i back as it came', (courseTypeID) => {
  const loaded = { ...package101, courseTypeID };
  // The duration arrives as courseTime and leaves as CourseTime. A leftover courseTime would fail
  // toEqual, so it is taken out of the expected fields.
  const { courseTime, ...stored } = loaded;
  const record = courseRecord(readCourse(loaded), loaded, { thumbImage: '' }, 20184);
  expect(record).toEqual({
    ...stored,
    CourseTime: courseTime,
    courseStartDate: '2026-01-05T12:00:00.000Z',
    courseEndDate: '',
    singleCourseFilePath: 0,
    isMobile: true,
    isOffline: false,
    ManagerFeedBack: [{ ManagerFeedBackID: 0, ManagerFeedBackPeriod: '' }],
    managerFeedBackIDs: '',
    managerFeedBackPeriods: '',
  });
});

it('keeps numbers that the form can’t show, until somebody switches them', () => {
  // The 2 doesn't count as on, so the form shows it as off and it goes back as 2. The 1 counts as
  // on, and switching it off sends 0.
  const stored = { ...package101, isRating: 2, workPlace: 1 };
  const form = { ...readCourse(stored), workPlace: false };
  const record = courseRecord(form, stored, { thumbImage: '' }, 20184);
  expect([record.isRating, record.workPlace]).toEqual([2, 0]);
});

it('keeps the competencies and managers’ forms that both have added', () => {
  const opened = readCourse(package101);
  // Makes the form of one editor: a competency that both add, one of its own and one manager's
  // form. The proficiency code shows later whose row was kept.
  const withRows = (name: string, ProficiencyCode: string) => ({
    ...opened,
    hasManagerFeedback: true,
    managerFeedback: [{ form: 3, period: name }],
    competencies: ['Both', name].map((CompetencyName) => ({
      ModuleCode: 'ELEARN',
      CompetencyType: 'At sea',
      CompetencyCode: CompetencyName,
      CompetencyName,
      ProficiencyCode,
      ProficiencyName: '',
    })),
  });
  // For the row that both added, the user's version wins. A colleague's further rows follow behind
  // the user's.
  const merged = courseOverLatest(withRows('30', 'own'), opened, withRows('60', 'theirs'));
  expect(merged.managerFeedback.map(({ period }) => period)).toEqual(['30', '60']);
  expect(merged.competencies.map((one) => `${one.CompetencyName} ${one.ProficiencyCode}`)).toEqual([
    'Both own',
    '30 own',
    '60 theirs',
  ]);
});

it('lets a new package begin with its own page', () => {
  // The stored start page "old.html" belongs to the former package, so it must not go along with
  // the new path.
  const form = { ...readCourse(package101), keepsFile: false, isDecided: true };
  const file = packageIn('Courses/new|5001');
  expect(courseRecord(form, package101, { file, thumbImage: '' }, 20184)).toMatchObject({
    coursePath: 'Courses/new',
    courseStartFile: '',
    scormItemID: 5001,
    isPackageUpdate: true,
  });
});

it('writes the days of a new course as texts, and each manager’s form with its period', () => {
  const form = {
    ...readCourse({}),
    courseStartDate: '2024-03-31',
    hasManagerFeedback: true,
    managerFeedback: [
      { form: 3, period: '30' },
      { form: 4, period: '60' },
    ],
  };
  // Without a stored course the record counts as new, which selects the month-first text instead
  // of the ISO time.
  expect(courseRecord(form, undefined, { thumbImage: '' }, 20184)).toMatchObject({
    courseStartDate: '03-31-2024 11:59 PM',
    courseEndDate: '',
    managerFeedBackIDs: '3,4',
    managerFeedBackPeriods: '30,60',
  });
});

it.each([
  [{}, ''],
  [{ courseEndDate: '2025-01-01' }, 'ENDDATEGREATERTHANSTARTDATE'],
  [{ topics: new Set(['1', '2']) }, ''],
  [{ topics: new Set(['1', '2', '3']) }, 'PLEASESELECTONETOPIC'],
  [{ topics: new Set<string>() }, 'SELECTCOURSETOPIC'],
  [{ keepsFile: false, file: '' }, 'SELECTCOURSEFILE'],
  [{ courseWidth: '0', CourseTime: '' }, 'SELECTCOURSEWIDTH,SELECTCOURSEDURATION'],
  [
    { courseTypeID: 20008, address: 'javascript:alert(1)', keepsFile: false },
    'Invalid URL Inserted.',
  ],
  [{ courseTypeID: 20008, address: 'https://films.example/1', keepsFile: false, file: '' }, ''],
  [{ isFeedback: true, ref_FF_ID: 0 }, 'SELECTCOURSEFEEDBACK'],
  [{ hasManagerFeedback: true }, 'SELECTMANAGERFEEDBACK,SELECTPERIODFORMANAGER'],
])('finds what is wrong with %j: "%s"', (change, faults) => {
  // An expected "" splits into one empty text, which the filter drops, so it stands for no faults.
  // The order of the messages counts too.
  const course = { ...readCourse(package101), ...change };
  expect(courseFaults(course).map(({ message }) => message)).toEqual(
    faults.split(',').filter(Boolean),
  );
});

it.each([
  ['films.example/watch', true],
  [' JavaScript:x', false],
  ['data:text/html,x', false],
  ['', false],
  [' https://films.example/my film.mp4 ', true],
  ['<iframe src="https://films.example/1"></iframe>', false],
  ['Safe cranes https://films.example/1', false],
])('takes "%s" for an address of the web: %s', (text, isOne) => {
  // Spaces around the address and the case of its scheme don't matter, and an address without a
  // scheme passes.
  expect(isWebAddress(text)).toBe(isOne);
});

it.each([
  ['Courses/a|12', 12],
  ['Courses/a|0', 0],
  ['Courses/a', 0],
])('reads the run-time’s number in "%s": %i', (value, id) => {
  // Without a number after the bar the result is 0, which the editor takes for a package that
  // can't be used.
  expect(packageIn(value).scormItemID).toBe(id);
});

it('limits all files but packages to 400 MiB', () => {
  // 400 × 1024 × 1024 is 419,430,400. An undefined limit may come from a rule without one or from
  // a type without a rule.
  expect([5, 3, 4, 2, 20008].map((type) => courseFileRule(type)?.bytes?.most)).toEqual([
    419_430_400,
    419_430_400,
    419_430_400,
    undefined,
    undefined,
  ]);
});
