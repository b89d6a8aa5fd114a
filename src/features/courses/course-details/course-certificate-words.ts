/*
 * Turns a course record into the order for its certificate, with the name escaped.
 */
import { type CertificateOrder, escapedName } from '#data/courses/course-certificate';
import type { CourseRecord } from '#protocol/courses/paths';

/** The texts on a course's certificate. */
export function certificateOf(
  course: CourseRecord,
  certifiesAssessment: boolean,
): CertificateOrder {
  const { CourseCompletionDate, name, Score = '-' } = course;
  const passing = Number(course.PostAssessmentPassingScore);
  const expiry = certifiesAssessment ? course.PostAssessmentExpiredOn : '';
  // With certifiesAssessment and a passing score of "70", the score is 70 even if Score is "90". A
  // missing Score becomes "0".
  return {
    kind: 'LMS',
    name: escapedName(name),
    date: expiry || (CourseCompletionDate ?? ''),
    score: certifiesAssessment && passing > 0 ? passing : Score === '-' ? '0' : Score,
  };
}
