/*
 * Checks a course form without changing it and collects each fault with its field and message. The
 * checks don't stop at the first fault, so the user sees them together, and an empty list means
 * that none was found.
 */
import { isWebAddress, youTube } from './course-files';
import type { CourseForm } from './course-form';

export interface CourseFault {
  readonly field: keyof CourseForm;
  /** The place of the faulty row in its list. */
  readonly row?: number;
  readonly message: string;
}

/** The faults of the form, in the order of its fields. */
export function courseFaults(course: CourseForm): CourseFault[] {
  const faults: CourseFault[] = [];
  const check = (isRight: unknown, field: keyof CourseForm, message: string, row?: number) => {
    // Compared with undefined, so that row 0 keeps its number; faults outside a list get no row
    // property.
    if (!isRight) faults.push({ field, message, ...(row !== undefined && { row }) });
  };
  const { courseEndDate, courseStartDate, courseTypeID, topics } = course;
  check(course.courseName.trim(), 'courseName', 'SELECTCOURSENAME');
  // A code of "0" counts as none.
  check(course.courseID.trim() && course.courseID !== '0', 'courseID', 'SELECTCOURSEID');
  check(courseTypeID, 'courseTypeID', 'SELECTCOURSETYPE');
  check(course.categoryID, 'categoryID', 'SELECTCOURSECATEGORY');
  check(course.languageID, 'languageID', 'SELECTLANGUAGE');
  check(topics.size, 'topics', 'SELECTCOURSETOPIC');
  // No topic fails only the check above, three fail only this one; one or two pass both.
  check(topics.size <= 2, 'topics', 'PLEASESELECTONETOPIC');
  if (!course.keepsFile) {
    if (courseTypeID !== youTube) check(course.file, 'file', 'SELECTCOURSEFILE');
    else check(isWebAddress(course.address), 'address', 'Invalid URL Inserted.');
  }
  // Number gives 0 for an empty text and NaN for "abc", and both count as missing.
  check(Number(course.courseWidth), 'courseWidth', 'SELECTCOURSEWIDTH');
  check(Number(course.courseHeight), 'courseHeight', 'SELECTCOURSEHEIGHT');
  check(course.CourseTime.trim(), 'CourseTime', 'SELECTCOURSEDURATION');
  check(courseStartDate, 'courseStartDate', 'SELECTSTARTDATE');
  // The end may be empty or the same day as the start.
  const isInOrder = !courseEndDate || courseEndDate >= courseStartDate;
  check(isInOrder, 'courseEndDate', 'ENDDATEGREATERTHANSTARTDATE');
  if (course.isFeedback) check(course.ref_FF_ID, 'ref_FF_ID', 'SELECTCOURSEFEEDBACK');
  if (course.hasManagerFeedback) {
    for (const [row, { form, period }] of course.managerFeedback.entries()) {
      check(form, 'managerFeedback', 'SELECTMANAGERFEEDBACK', row);
      check(period.trim(), 'managerFeedback', 'SELECTPERIODFORMANAGER', row);
    }
  }
  return faults;
}
