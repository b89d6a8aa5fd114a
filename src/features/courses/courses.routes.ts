import { inject } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { AuthGuard } from '#core/guards';
import { nestedPage, type PageRoute } from '#core/routes';

const loadTopics = () =>
  import('./topic-list/elearn-topic-list.component').then((file) => file.ElearnTopicListComponent);
const loadCourses = () =>
  import('./course-list/elearn-course-list.component').then(
    (file) => file.ElearnCourseListComponent,
  );

const loadDetails = () =>
  import('./course-details/course-details.component').then((file) => file.CourseDetailsComponent);

/** The courses of a topic, below the page that the topic was chosen on. */
const coursePages = (details: Partial<Route> = {}): Routes => [
  nestedPage('courses/:topicID', loadCourses, [
    { path: 'details/:courseID', loadComponent: loadDetails, ...details },
  ]),
];
/** The phone's back button follows the trail out of a course. */
const ownCoursePages = coursePages({
  canDeactivate: [() => inject(AuthGuard).canDeactivate()],
});

/** Courses, library and videos. */
export const learnerRoutes: readonly PageRoute[] = [
  nestedPage('elearn', loadTopics, [
    ...ownCoursePages,
    nestedPage('subtopic/:topicID', loadTopics, ownCoursePages),
  ]),
  {
    path: 'library',
    loadComponent: () =>
      import('./library/library-topic.component').then((file) => file.LibraryTopicComponent),
  },
];

/** The page above all catalogues. */
export const loadCatalogue = () =>
  import('./catalogue/catalogue.component').then((file) => file.CatalogueComponent);

/** The same pages with what nobody has assigned. */
export const catalogueRoutes: Routes = [
  nestedPage('elearn', loadTopics, coursePages()),
  nestedPage('elearnsubtopic/:topicID', loadTopics, coursePages()),
];
