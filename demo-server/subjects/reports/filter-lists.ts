import { coursesOf } from '#demo-server/subjects/courses/demo-courses';
import type { Subject } from '#demo-server/world';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { LNA } from '#protocol/competencies/paths';
import { AdminCourse } from '#protocol/course-admin/paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import type {
  CategoryEntry,
  Competencies,
  CourseEntry,
  FeedbackEntry,
  GroupEntry,
  TopicEntry,
} from '#protocol/reports/filter-lists';

/** A course as reports know it. */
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
  /** Of the competency that it teaches. */
  readonly competency: string;
  readonly proficiency: string;
  readonly feedbackID: number;
}

const past = { type: 'SCORM Course', courseLevel: 'Beginner', Course_Time: 30, courseMandatory: 0 };

/** What learners find today, and what they found once. */
export const reportedCourses: readonly ReportedCourse[] = [
  ...coursesOf().courses,
  { ...past, id: 901, topicId: 1, name: 'Safety rules of 2019' },
  { ...past, id: 902, topicId: 12, name: 'First aid, “old & new”' },
].map((course, i) => ({
  id: course.id,
  name: course.name,
  topicID: course.topicId,
  type: course.type ?? '',
  level: course.courseLevel ?? '',
  minutes: Number(course.Course_Time),
  isMandatory: Number(course.courseMandatory) === 1,
  categoryID: 1 + (i % 3),
  groupID: 1 + (i % 2),
  languageID: 1 + (i % 2),
  competency: ['C-01', 'C-02', 'C-10'][i % 3] ?? '',
  proficiency: i % 2 ? 'P-2' : 'P-1',
  feedbackID: 1 + (i % 4),
}));

const topics = coursesOf().topics.map(({ Topic_ID, ParentID, Topic_Name }): TopicEntry => ({
  topicID: Topic_ID,
  parentID: Number(ParentID),
  name: Topic_Name,
}));

const courses = reportedCourses.map(({ id, name, topicID }): CourseEntry => ({
  ref_CourseID: id,
  courseName: name,
  topicID,
}));

const forms: readonly FeedbackEntry[] = [
  ['Was it worth your time?', 'User Feedback On Course'],
  ['Did it change anything?', 'User Feedback On Course'],
  ['What does he do better now?', 'Manager Feedback On User For Course'],
  ['After the path', 'USER FEEDBACK ON LEARNINGPATH'],
  ['After the training', 'User Feedback On Training'],
  ['Six weeks later', 'Manager Feedback On User For Training'],
  ['How they did', 'Trainer Feedback On Trainee'],
].map(([name = '', typeName = ''], i) => ({ feedbackID: i + 1, name, typeName }));

const categories: readonly CategoryEntry[] = ['Safety', 'Cargo, loose & packed', 'Office'].map(
  (name, i) => ({ categoryID: i + 1, name }),
);

const groups: readonly GroupEntry[] = ['First week', 'Every year'].map((name, i) => ({
  learningInterventionGroupID: i + 1,
  name,
}));

export const competencies: Competencies = {
  competencyType: [
    { competencyTypeCode: 'T-1', competencyTypeName: 'On the quay' },
    { competencyTypeCode: 'T-2', competencyTypeName: 'In the office' },
  ],
  competency: [
    ['C-01', 'Lifting', 'T-1'],
    ['C-02', 'Signalling', 'T-1'],
    ['C-10', 'Writing', 'T-2'],
  ].map(([competencyCode = '', competencyName = '', competencyTypeCode = '']) => ({
    competencyCode,
    competencyName,
    competencyTypeCode,
    proficiency: [
      { proficiencyCode: 'P-1', proficiencyName: `${competencyName}: knows` },
      { proficiencyCode: 'P-2', proficiencyName: `${competencyName}: teaches` },
    ],
  })),
};

/** The lists that reports are filtered by. */
export const filterLists: Subject = {
  administrators: {
    [`POST ${classroomTrainingModuleKeys.topicListDetails}`]: () => topics,
    [`GET ${AdminLearningPath.blended.getCourseName}`]: ({ query }) => {
      const topicID = Number(query.get('TopicID'));
      return topicID ? courses.filter((course) => course.topicID === topicID) : courses;
    },
    [`POST ${classroomTrainingModuleKeys.feedbackListDetails}`]: () => forms,
    [`POST ${AdminCourse.courseCategory}`]: () => categories,
    [`GET ${LNA.GetCompetencyProficiencyTypeData}`]: () => competencies,
    [`GET ${AdminLearningPath.blended.getLearningInterventionGroup}`]: () => groups,
  },
};
