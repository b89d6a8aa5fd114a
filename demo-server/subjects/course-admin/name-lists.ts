/*
 * Answers the choice lists of the course form. Languages, categories and authors live in memory
 * per tenant, and one function both reads and extends them: a name in the request is added before
 * the whole list is returned. Assessments, feedback forms and competencies are only read, from the
 * subjects that own them.
 */
import { perTenant } from '#demo-server/memory';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { catalogueOf } from '#demo-server/subjects/competencies/framework';
import { formEntries } from '#demo-server/subjects/surveys/forms';
import type { Call, Replies } from '#demo-server/world';
import { LNA } from '#protocol/competencies/paths';
import type { CourseAuthorRecord, NameRequest } from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import type { AssessmentEntry } from '#protocol/reports/filter-lists';

/**
 * The neutral form of an entry; answerNames renames both fields to those that each path expects.
 */
interface Named {
  readonly id: number;
  readonly name: string;
}

/**
 * Ids follow the position and start at 1, so "Safety" is 1 and "Office" is 3.
 */
const named = (names: readonly string[]): Named[] => names.map((name, i) => ({ id: i + 1, name }));

/** The lists from which administrators choose in a course's form. */
export const listsOf = perTenant(() => ({
  languages: named(['English', 'Nederlands', 'العربية']),
  categories: named(['Safety', 'Cargo, loose & packed', 'Office']),
  authors: named(['Jonas Weber', 'Harbour Academy']),
}));

/** All assessments of the tenant, or those of a topic. */
function assessmentNames({ query, tenant }: Call): AssessmentEntry[] {
  // A missing topic gives 0, which selects all assessments.
  const asked = Number(query.get('TopicID'));
  return publishedAssessments(tenant)
    .all.filter(({ topicId }) => !asked || topicId === asked)
    .map(({ id, name, topicId }) => ({ assessmentID: id, name, topicID: topicId }));
}

/** Returns a whole list. If the request has a name, that is added first. */
function answerNames(
  list: Named[],
  what: string,
  idField: string,
  nameField: string,
  added = '',
): object[] {
  // A blank name counts as none, so the call then just reads.
  const name = added.trim();
  const isKnown = list.some((one) => one.name.toLowerCase() === name.toLowerCase());
  // Pushes into the tenant's own array, which is how the name is still there at the next call.
  // Entries are not removed here, so the length plus one is a free id: a fourth category gets 4.
  if (name && !isKnown) list.push({ id: list.length + 1, name });
  // Stays empty without a name, which keeps the field out of the reply. "office " is trimmed,
  // found regardless of case and answered with "Category Name Already Exists!!".
  const response = name && `${what} Name ${isKnown ? 'Already Exists!!' : 'added successfully'}`;
  // The message travels on the first row alone, whichever entry was added.
  return list.map((one, i) => ({
    [idField]: one.id,
    [nameField]: one.name,
    ...(i === 0 && response && { response }),
  }));
}

export const nameLists: Replies = {
  [`POST ${AdminCourse.languageListDetails}`]: ({ body, tenant }) =>
    answerNames(
      listsOf(tenant).languages,
      'Language',
      'languageID',
      'name',
      (body as NameRequest).name,
    ),
  [`POST ${AdminCourse.courseCategory}`]: ({ body, tenant }) =>
    answerNames(
      listsOf(tenant).categories,
      'Category',
      'categoryID',
      'name',
      (body as NameRequest).name,
    ),
  // Authors use their own field names, in the request as in the reply.
  [`POST ${AdminCourse.Author}`]: ({ body, tenant }) =>
    answerNames(
      listsOf(tenant).authors,
      'Author',
      'AuthorID',
      'AuthorName',
      (body as Partial<CourseAuthorRecord>).AuthorName,
    ),
  [`POST ${AdminCourse.feedbackListDetails}`]: ({ tenant }) => formEntries(tenant),
  [`GET ${AdminLearningPath.blended.getAssessmentName}`]: assessmentNames,
  [`GET ${LNA.GetCompetencyProficiencyTypeData}`]: ({ tenant }) => catalogueOf(tenant),
};
