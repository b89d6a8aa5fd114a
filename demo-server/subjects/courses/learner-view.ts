/*
 * Turns the record that an administrator saves for a course into the fields that learners see.
 * After a save, the old and the new record go through the same mapping, and only the differences
 * are laid over the course as seen. The expiry flag is worked out from the end day in the form
 * that the mapping gives it, so the two must keep to the same order of day, month and year.
 * Nothing is stored here: the functions return new objects or the one they got.
 */
import type { DemoCourse } from '#demo-server/subjects/courses/demo-courses';
import { numberOf } from '#protocol/number-of';
import type { StoredCourse } from '#protocol/course-admin/courses';

/** The types of courses, as learners' pages name them. */
export const typeNames: Readonly<Record<number, string>> = {
  2: 'SCORM Course',
  3: 'Video Course',
  4: 'Single File Course',
  5: 'Audio Course',
  20008: 'You Tube Course',
};
/**
 * Level ids count from 1, so 1 is "Beginner"; a missing id or 0 looks up index -1 and gives an
 * empty text.
 */
export const levels = ['Beginner', 'Intermediate', 'Advanced'] as const;
export const orientations = ['', 'Landscape', 'Portrait'] as const;

/** The day "2026-03-09T00:00:00" as learners' pages have it. */
function learnerDay(day = ''): string | null {
  // The example becomes "09/03/2026"; a missing or empty day becomes null.
  return day ? day.slice(0, 10).split('-').reverse().join('/') : null;
}

/** The fields that learners see of a course's record. */
export function learnerFields(record: StoredCourse): Partial<DemoCourse> {
  const { courseTypeID = 0, singleCourseFilePath = '' } = record;
  const file = String(singleCourseFilePath);
  const isPackage = courseTypeID === 2;
  // An address loses its scheme, while any other file is put below "{host}/".
  const isAddress = courseTypeID === 20008 || /^https?:/.test(file);
  const downloadURL = isAddress ? file.replace(/^https?:\/\//, '') : `{host}/${file}`;
  return {
    name: record.courseName ?? '',
    topicId: record.topicID ?? 0,
    description: record.courseDescription ?? '',
    type: typeNames[courseTypeID] ?? '',
    thumbImage: record.thumbImage ?? '',
    courseLevel: levels[(record.courseLevelID ?? 0) - 1] ?? '',
    courseMandatory: record.courseMandatory ?? 0,
    courseStartDate: learnerDay(record.courseStartDate),
    CourseExpiredOn: learnerDay(record.courseEndDate),
    Course_Time: numberOf(record.courseTime),
    Course_Width: record.courseWidth ?? null,
    Course_Height: record.courseHeight ?? null,
    CourseOrientations: orientations[record.courseOrientation ?? 0] ?? '',
    isLaunchInNewWindow: Number(record.isLaunchInNewWindow ?? false),
    launchURL: isPackage ? (record.coursePath ?? '') : null,
    courseStartFile: isPackage ? (record.courseStartFile ?? '') : null,
    downloadURL: isPackage ? null : downloadURL,
    FF_ID: record.ref_FF_ID ?? 0,
    IsCertificate: Number(record.isCertificate ?? false),
    RatingOption: record.isRating ?? 0,
    isOffered: record.isCatalogue ?? false,
  };
}

/**
 * A course after a save. Only changed fields replace those that learners see, since they have
 * others that no administrator sets.
 */
export function changedView(
  seen: DemoCourse,
  before: StoredCourse,
  after: StoredCourse,
): DemoCourse {
  const old = learnerFields(before);
  const changes = Object.entries(learnerFields(after)).filter(
    ([field, value]) => old[field as keyof DemoCourse] !== value,
  );
  return { ...seen, ...Object.fromEntries(changes) };
}

/** Marks a course as expired after its last day. */
export function withExpiry(course: DemoCourse): DemoCourse {
  // Turned back to "2026-03-09", since only with the year first does the order of texts equal that
  // of days.
  const end = course.CourseExpiredOn?.split('/').reverse().join('-');
  if (!end) return course;
  // Today is the day in UTC. The comparison is strict, so a course that ends on 2026-03-09 counts
  // as over from 2026-03-10.
  const isOver = end < new Date().toISOString().slice(0, 10);
  return { ...course, IsCourseExpired: isOver ? 'Yes' : 'No' };
}
