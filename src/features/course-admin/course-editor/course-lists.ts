/*
 * Fetches what the editor's drop-downs and topic tree offer, for the domain of the page's visitor.
 * Each request goes through page.load with an empty list beside it, and most replies are mapped to
 * pairs of id and text on the way. The converters for languages and categories are exported for
 * use elsewhere.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import { AdminCourseService } from '#data/course-admin/admin-course.service';
import type { AuthorRow } from '#protocol/course-admin/courses';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';
import type { CategoryEntry, LanguageEntry } from '#protocol/reports/filter-lists';
import type { Choice } from '#ui/choice-field/choice-field';
import { topicRows } from '#ui/pick-tree/topic-rows';
import { CourseAuthorService } from './course-author.service';

/**
 * Ids pass through numberOf as they do in readCourse, so that a choice and the form's value
 * compare as numbers.
 */
export const languageChoices = (rows: readonly LanguageEntry[]): Choice[] =>
  listOf(rows).map(({ languageID, name }) => ({ id: numberOf(languageID), text: name }));
export const categoryChoices = (rows: readonly CategoryEntry[]): Choice[] =>
  listOf(rows).map(({ categoryID, name }) => ({ id: numberOf(categoryID), text: name }));
const authorChoices = (rows: readonly AuthorRow[]): Choice[] =>
  listOf(rows).map(({ AuthorID, AuthorName }) => ({ id: numberOf(AuthorID), text: AuthorName }));

/** The lists for the editor's drop-downs. Each offers another try after a failure. */
export function loadCourseLists(page: PageVisit) {
  // inject needs an injection context, so this function has to run while the component is being
  // created, for example in a field's initialiser.
  const courses = inject(AdminCourseService);
  const authors = inject(CourseAuthorService);
  const { domainID } = page.visitor;
  // Unlike the other lists, these rows are passed on as the server sends them.
  const feedback = page.load(
    'getFeedbackList',
    () => courses.getFeedbackList('GET', { domainID }),
    [],
  );
  return {
    authors: page.load(
      'getAuthorList',
      () => authors.getAuthorList({ domainID }).pipe(map(authorChoices)),
      [],
    ),
    assessments: page.load(
      'getAssessment',
      () =>
        courses.getAssessment(domainID).pipe(
          map((rows) =>
            listOf(rows).map(({ assessmentID, name }): Choice => ({
              id: numberOf(assessmentID),
              text: name,
            })),
          ),
        ),
      [],
    ),
    trainings: page.load(
      'getSetTrainingList',
      () =>
        courses.getSetTrainingList({ domainID }).pipe(
          map((rows) =>
            listOf(rows).map(({ name, trainingID }): Choice => ({
              id: numberOf(trainingID),
              text: name,
            })),
          ),
        ),
      [],
    ),
    languages: page.load(
      'getLanguageList',
      () => courses.getLanguageList({ domainID }).pipe(map(languageChoices)),
      [],
    ),
    categories: page.load(
      'getElearnCategoryList',
      () => courses.getElearnCategoryList({ domainID }).pipe(map(categoryChoices)),
      [],
    ),
    topics: page.load(
      'getTopicList',
      () => courses.getTopicList({ domainID }).pipe(map(topicRows)),
      [],
    ),
    feedback,
  };
}

/**
 * Derived from the function, so a list added there is known here without a second declaration.
 */
export type CourseLists = ReturnType<typeof loadCourseLists>;
