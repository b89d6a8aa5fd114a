import type { Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';

const loadTopics = () =>
  import('./topic-list/elearn-topic-list.component').then((file) => file.ElearnTopicListComponent);
const loadCourses = () =>
  import('./course-list/elearn-course-list.component').then(
    (file) => file.ElearnCourseListComponent,
  );

/** The courses of a topic, below the page that the topic was chosen on. */
const coursePages: Routes = [nestedPage('courses/:topicID', loadCourses, [])];

/** Courses, library and videos. */
export const learnerRoutes: readonly PageRoute[] = [
  nestedPage('elearn', loadTopics, [
    ...coursePages,
    nestedPage('subtopic/:topicID', loadTopics, coursePages),
  ]),
];

export const catalogueRoutes: Routes = [
  nestedPage('elearn', loadTopics, coursePages),
  nestedPage('elearnsubtopic/:topicID', loadTopics, coursePages),
];
