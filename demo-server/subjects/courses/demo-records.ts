/*
 * Holds further courses that are not in the general demo list: past ones, assigned ones and
 * packages for phones. It also turns a course of the learners' form into the record that the
 * administration edits. That conversion changes the form of days, types, levels and addresses, and
 * fills fields that the demo course lacks with constants or with values that follow from its place
 * in the list.
 */
import type { DemoCourse } from '#demo-server/subjects/courses/demo-courses';
import { levels, orientations, typeNames } from '#demo-server/subjects/courses/learner-view';
import type { StoredCourse } from '#protocol/course-admin/courses';

/**
 * The least that these courses share. It has no start date, so the past courses have none, while
 * the other lists add one.
 */
const past = { type: 'SCORM Course', courseLevel: 'Beginner', Course_Time: 30, courseMandatory: 0 };

/** Courses that only reports still show. */
export const pastCourses: readonly DemoCourse[] = [
  { ...past, id: 901, topicId: 1, name: 'Safety rules of 2019', learners: [] },
  { ...past, id: 902, topicId: 12, name: 'First aid, “old & new”', learners: [] },
];

/** Courses that three people have because they were assigned to them. */
export const assignedCourses: readonly DemoCourse[] = [
  {
    ...past,
    id: 118,
    topicId: 3,
    name: 'Reefers: keep them cold',
    description: 'What a warm container says, and whom to tell.',
    launchURL: 'Courses/lifting',
    courseStartFile: 'index.html',
    courseStartDate: '05/01/2026',
    courseCreateDate: '02/01/2026',
    IsCourseExpired: 'No',
    LearningPathIDs: '',
    learners: ['viewer', 'deputy', 'lower'],
  },
];

/**
 * Adds to the shared fields what a course needs to run. Each phone course then gives its own id,
 * name, description and folder.
 */
const forPhones = {
  ...past,
  topicId: 3,
  courseStartFile: 'index.html',
  courseStartDate: '05/01/2026',
  courseCreateDate: '02/01/2026',
  IsCourseExpired: 'No',
  LearningPathIDs: '',
  learners: ['viewer', 'deputy'],
};

/** Packages for two people who share a phone, which show what courses may do there. */
export const phoneCourses: readonly DemoCourse[] = [
  {
    ...forPhones,
    id: 121,
    name: 'Quiet zones',
    description: 'It tells nothing of what you do.',
    launchURL: 'Courses/silent',
  },
  {
    ...forPhones,
    id: 122,
    name: 'Last words',
    description: 'It tells everything when you close it.',
    launchURL: 'Courses/late',
  },
  {
    ...forPhones,
    id: 123,
    name: 'Half a package',
    description: 'It never reaches a phone whole.',
    launchURL: 'Courses/broken',
  },
  {
    ...forPhones,
    id: 124,
    name: 'Ropes & straps: भार बाँधना',
    description: 'Its name has blanks, signs and letters that addresses must spell out.',
    launchURL: 'Courses/securing-loads',
  },
];

/**
 * One object stands for all five kinds of equivalence in each seeded record. Replace it in a
 * record instead of changing it, or the change would show in the others too.
 */
const unequal = { isSelected: false, selected: [] };

/**
 * '05/01/2026' becomes '2026-01-05T00:00:00'. A missing day gives empty text, which is falsy, so
 * that the end date can fall back to 1900-01-01.
 */
function isoDay(day: string | null | undefined): string {
  return day ? `${day.split('/').reverse().join('-')}T00:00:00` : '';
}

/**
 * Looks the name up backwards, since typeNames goes from id to name. A name that is not in the
 * table gets 20008, except for microlearning, which counts as a package like type 2.
 */
function typeID(type = ''): number {
  const id = Object.entries(typeNames).find(([, name]) => name === type)?.[0];
  return id ? Number(id) : type === 'Microlearning Course' ? 2 : 20008;
}

/** The administration's record of a course from the start. */
export function seedRecord(course: DemoCourse, i: number, domainID: number): StoredCourse {
  const courseTypeID = typeID(course.type);
  // Decides where the course's place is stored: a package fills coursePath and gets an item
  // number, such as 4101 for course 101, while another course fills singleCourseFilePath.
  const isPackage = courseTypeID === 2;
  // The download comes first because file courses have no launchURL; courses that just open
  // elsewhere have it the other way round.
  const address = course.downloadURL ?? course.launchURL ?? '';
  // Type 20008 keeps the host's placeholder and gets a scheme in front. If the address already had
  // one, the doubled scheme is cut to one when the path is stored below. Other files lose the
  // host, so '{host}/media/crane-signals.pdf' becomes 'media/crane-signals.pdf'.
  const file = courseTypeID === 20008 ? `http://${address}` : address.replace('{host}/', '');
  // The place in the list deals out the competencies in turn, so i = 4 gives C-02, 'Signalling'.
  // The empty fallback is there for the type of an indexed read; a whole i from 0 up always hits
  // one of the three.
  const [competency, name, type] = [
    ['C-01', 'Lifting', 'On the quay'] as const,
    ['C-02', 'Signalling', 'On the quay'] as const,
    ['C-10', 'Writing', 'In the office'] as const,
  ][i % 3] ?? ['', '', ''];
  const proficiency = i % 2 ? (['P-2', 'teaches'] as const) : (['P-1', 'knows'] as const);
  // A level that is not in the list is found at -1 and becomes 0, and known ones count from 1. An
  // unknown orientation is raised to 0, the same number as the first one. Whether a course is
  // active is judged by the object itself, so a copy of a past course would count as active.
  // Keywords are the first two words of the name: 'Securing loads on trucks' gives
  // 'securing,loads'. Category and language take turns by i: for i = 4 they are 2 and 1.
  return {
    ref_CourseID: course.id,
    courseID: `C-${course.id}`,
    courseName: course.name,
    courseDescription: course.description ?? '',
    shortDescription: '',
    courseTypeID,
    isScorm: isPackage ? 1 : 0,
    scormItemID: isPackage ? course.id + 4000 : 0,
    coursePath: isPackage ? (course.launchURL ?? '') : '',
    courseStartFile: course.courseStartFile ?? '',
    singleCourseFilePath: isPackage ? '' : file.replace('http://http://', 'http://'),
    thumbImage: course.thumbImage ?? '',
    bigImage: '',
    coursePDF: '',
    demoVideo: '',
    topicID: course.topicId,
    categoryID: 1 + (i % 3),
    languageID: 1 + (i % 2),
    courseLevelID: levels.findIndex((level) => level === course.courseLevel) + 1,
    courseMandatory: course.courseMandatory ?? 0,
    courseStartDate: isoDay(course.courseStartDate),
    courseEndDate: isoDay(course.CourseExpiredOn) || '1900-01-01',
    courseTime: String(course.Course_Time ?? ''),
    courseWidth: course.Course_Width ?? 1010,
    courseHeight: course.Course_Height ?? 610,
    courseOrientation: Math.max(
      0,
      orientations.findIndex((one) => one === course.CourseOrientations),
    ),
    isLaunchInNewWindow: course.isLaunchInNewWindow === 1,
    isCatalogue: course.isOffered ?? false,
    isMobile: 1,
    isOffline: 0,
    isVisible: true,
    courseActive: !pastCourses.includes(course),
    isCertificate: course.IsCertificate === 1,
    certificateID: 0,
    isRating: Number(course.RatingOption ?? 0),
    isRatingMandatory: 0,
    ratingAppearInPopUp: false,
    isFeedback: course.FF_ID ? 1 : 0,
    ref_FF_ID: course.FF_ID ?? 0,
    isFeedBackInPopUp: false,
    isFeedBackMandatory: false,
    ManagerFeedBack: course.id === 103 ? [{ ManagerFeedBackID: 3, ManagerFeedBackPeriod: 30 }] : [],
    preAssessmentID: 0,
    postAssessmentID: 0,
    forumToUser: 0,
    workPlace: 0,
    courseKeyword: course.name.toLowerCase().split(/\W+/).slice(0, 2).join(','),
    coursePrice: 0,
    courseExpireDays: 0,
    discountInAmount: 0,
    discountInPercentage: 0,
    isDownload: false,
    microlearningCourseID: course.type === 'Microlearning Course' ? course.id : 0,
    manDays: 0,
    ref_Author_ID: 1 + (i % 2),
    trainingID: course.id === 101 ? 1 : 0,
    domainID,
    ModuleCompetency: [
      {
        ModuleCode: 'ELEARN',
        CompetencyType: type,
        CompetencyCode: competency,
        CompetencyName: name,
        ProficiencyCode: proficiency[0],
        ProficiencyName: `${name}: ${proficiency[1]}`,
      },
    ],
    equivalence: [],
    equivalentTo: {
      elearn: unequal,
      assessment: unequal,
      classroomtraining: unequal,
      learningpath: unequal,
      documents: unequal,
    },
    response: '',
  };
}
