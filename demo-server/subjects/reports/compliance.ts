/*
 * Answers an administrator's request for the state of a course by pairing the published courses
 * that match the code with the accounts and staff of the tenant, so people without an attempt get
 * a row too.
 */
import { allAttemptsOf } from '#demo-server/subjects/courses/all-attempts';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import type { Call, Subject } from '#demo-server/world';
import { AdminCourse } from '#protocol/course-admin/paths';

/** The records of all users in the course with this code. */
function complianceRows({ query, tenant }: Call) {
  const code = query.get('ModuleCode')?.toLowerCase();
  const isOnlyMandatory = query.get('OnlyMandatory') === 'YES';
  // Keyed by the user's id, a space and the course's id: user 7 in course 12 is found under "7
  // 12". A key built otherwise finds nothing, and the person would show as Not Started.
  const attempts = allAttemptsOf(tenant);
  return [...publishedOf(tenant).courses.values()]
    .filter(({ record }) => record.courseID?.toLowerCase() === code)
    .filter(({ record }) => !isOnlyMandatory || record.courseMandatory)
    .flatMap(({ seen }) =>
      [...tenant.accounts, ...tenant.staff].map(({ person }) => {
        const attempt = attempts.get(`${person.id} ${seen.id}`);
        return {
          UserName: person.full_name,
          UserCode: person.UserCode,
          CourseName: seen.name,
          CourseStatus:
            !attempt || attempt.status === 'NotStarted' ? 'Not Started' : attempt.status,
          CourseCompletionDate: attempt?.completed ?? '',
        };
      }),
    );
}

export const compliance: Subject = {
  pages: [page('reports/elearn/compliance', 'Course reports', 'Compliance')],
  administrators: { [`GET ${AdminCourse.getCoursecompliancereport}`]: complianceRows },
};
