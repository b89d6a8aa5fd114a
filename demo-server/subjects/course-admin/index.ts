/*
 * Connects the paths of the course administration to the functions that answer them. Handlers are
 * grouped by who may call them: administrators, all users, or requests beside these two.
 * Searching, editing, uploading and deleting also go through onPages, which is given a right and
 * the menu pages it belongs to. The topic path is open to all users, so its handler checks for
 * itself who may save.
 */
import { courseFile, storeCourseFile } from '#demo-server/subjects/course-admin/packages';
import { findCourses } from '#demo-server/subjects/course-admin/course-search';
import {
  changeStatus,
  courseDetails,
  saveCourse,
} from '#demo-server/subjects/course-admin/courses';
import { corrections } from '#demo-server/subjects/course-admin/corrections';
import { nameLists } from '#demo-server/subjects/course-admin/name-lists';
import { answerTopics, deleteTopics } from '#demo-server/subjects/course-admin/topics';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { calculatorTopics } from '#demo-server/subjects/fittings/demo-topics';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { AdminCourse } from '#protocol/course-admin/paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import type { CourseEntry } from '#protocol/reports/filter-lists';

/**
 * These page lists are used twice, in the subject's pages and as the pages for the rights below,
 * so a change here affects both.
 */
const editor = [page('addmodifycourse', 'Courses', 'New course', { files: 'ELEARNADMIN' })];
const search = [page('searchcourse', 'Courses', 'Search courses')];
const assignment = [page('coursesearch', 'Courses', 'Assign courses by spreadsheet')];
const topics = [page('coursetopics', 'Courses', 'Course topics', { files: 'ELEARNADMIN' })];

/**
 * Without a topic, or with 0, the courses of all topics are returned.
 */
function courseNames({ query, tenant }: Call): CourseEntry[] {
  const topicID = Number(query.get('TopicID'));
  return [...publishedOf(tenant).courses.values()]
    .filter(({ record }) => !topicID || record.topicID === topicID)
    .map(({ record, seen }) => ({
      ref_CourseID: seen.id,
      courseName: seen.name,
      topicID: record.topicID ?? 0,
    }));
}

/** Returns the topics to everybody, or saves one for administrators of courses. */
function topicsFor(call: Call): unknown {
  // The mere presence of a name marks a save, so an empty name from a learner is refused too,
  // although it would store nothing.
  const isSaved = 'name' in Object(call.body);
  if (call.tenant.kind === 'calculator' && !isSaved) return calculatorTopics;
  // A call without an account gets an empty type: it can read the topics but not save one.
  const { UserType = '' } = call.account?.person ?? {};
  if (isSaved && !['Admin', 'Administrator'].includes(UserType)) throw new Refusal();
  return answerTopics(call);
}

/**
 * Has to test the same flag as changeStatus; if the two differed, a deletion could be checked with
 * the right to edit.
 */
const isDeletion = ({ query }: Call) => query.get('Flag') === 'CourseDelete';

const administration: Subject = {
  pages: [...search, ...editor, ...assignment, ...topics],
  administrators: {
    ...nameLists,
    [`POST ${classroomTrainingModuleKeys.manageTopic}`]: onPages('delete', topics, deleteTopics),
    [`GET ${AdminLearningPath.blended.getCourseName}`]: courseNames,
    [`GET ${AdminCourse.courseSearch}`]: findCourses,
    [`POST ${AdminCourse.searchCourse}`]: onPages('view', search, findCourses),
    // One path serves both deletion and status changes, so the right is chosen for each call, not
    // once when the table is built.
    [`POST ${AdminCourse.courseStatus}`]: (call) =>
      onPages(isDeletion(call) ? 'delete' : 'edit', search, changeStatus)(call),
    [`GET ${AdminCourse.modifyCourse}`]: courseDetails,
    [`POST ${AdminCourse.addAdminCourse}`]: onPages('edit', editor, saveCourse),
    [`POST ${AdminCourse.singleFile}`]: onPages('edit', editor, storeCourseFile),
  },
  users: { [`POST ${AdminCourse.topicListDetails}`]: topicsFor },
  beside: { 'GET /Courses/': courseFile },
};

export const courseAdmin: readonly Subject[] = [administration, corrections];
