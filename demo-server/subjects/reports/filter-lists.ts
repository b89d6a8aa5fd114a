import { coursesOf, type DemoCourse } from '#demo-server/subjects/courses/demo-courses';
import { pastCourses } from '#demo-server/subjects/courses/demo-records';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { groupsOf } from '#demo-server/subjects/learning-path-admin/group-store';
import type { Subject, Tenant } from '#demo-server/world';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';

/** The data of a course that reports show or filter by. */
export interface ReportedCourse {
  readonly id: number;
  readonly name: string;
  readonly topicID: number;
  readonly type: string;
  readonly level: string;
  readonly minutes: number;
  readonly isMandatory: boolean;
  readonly categoryID: number;
  readonly groupID: number;
  readonly languageID: number;
  /** The competency that it teaches. Next comes the level. */
  readonly competency: string;
  readonly proficiency: string;
  readonly feedbackID: number;
}

/** What reports take from a course as learners see it. */
const asSeen = (course: DemoCourse) => ({
  id: course.id,
  name: course.name,
  topicID: course.topicId,
  type: course.type ?? '',
  level: course.courseLevel ?? '',
  minutes: Number(course.Course_Time),
  isMandatory: Number(course.courseMandatory) === 1,
});

/** The courses of the demo, and past ones. */
export const reportedCourses: readonly ReportedCourse[] = [
  ...coursesOf().courses,
  ...pastCourses,
].map((course, i) => ({
  ...asSeen(course),
  categoryID: 1 + (i % 3),
  groupID: 1 + (i % 2),
  languageID: 1 + (i % 2),
  competency: ['C-01', 'C-02', 'C-10'][i % 3] ?? '',
  proficiency: i % 2 ? 'P-2' : 'P-1',
  feedbackID: 1 + (i % 4),
}));

/** The courses of a tenant, also those that administrators have published. */
export function reportedCoursesOf(tenant: Tenant): readonly ReportedCourse[] {
  const known = new Set(reportedCourses.map(({ id }) => id));
  const added = [...publishedOf(tenant).courses.values()].filter(({ seen }) => !known.has(seen.id));
  return [
    ...reportedCourses,
    ...added.map(({ record, seen }) => ({
      ...asSeen(seen),
      categoryID: record.categoryID ?? 0,
      groupID: 0,
      languageID: record.languageID ?? 0,
      competency: record.ModuleCompetency?.[0]?.CompetencyCode ?? '',
      proficiency: record.ModuleCompetency?.[0]?.ProficiencyCode ?? '',
      feedbackID: record.ref_FF_ID ?? 0,
    })),
  ];
}

/** The values for the filters of reports. */
export const filterLists: Subject = {
  administrators: {
    [`GET ${AdminLearningPath.blended.getLearningInterventionGroup}`]: ({ tenant }) =>
      groupsOf(tenant).map(({ description, id, isActive, name }) => ({
        learningInterventionGroupID: id,
        name,
        description,
        active_Flag: isActive,
      })),
  },
};
