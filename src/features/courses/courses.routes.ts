/*
 * Lays out the addresses of the pages for courses, videos, undertaking and library, and those of
 * the catalogue's courses. The learner's own pages and the catalogue are built from the same
 * topic, course and detail components; a naming function passed to coursePages gives each its
 * breadcrumb and title. Components load through import calls, so their code is fetched when a
 * route first needs it.
 */
import { inject } from '@angular/core';
import type { Route, Routes } from '@angular/router';
import { AuthGuard } from '#core/guards';
import { nestedPage, type PageRoute } from '#core/routes';
import { TenantEdition } from '#data/edition';
import type { VideoPage } from './videos/videos.component';

/**
 * Serves the top page of topics as well as the subtopics, both for the learner's own courses and
 * in the catalogue.
 */
const loadTopics = () =>
  import('./topic-list/elearn-topic-list.component').then((file) => file.ElearnTopicListComponent);
const loadCourses = () =>
  import('./course-list/elearn-course-list.component').then(
    (file) => file.ElearnCourseListComponent,
  );

const loadDetails = () =>
  import('./course-details/course-details.component').then((file) => file.CourseDetailsComponent);

/** The titles of the pages, for the breadcrumb trail. */
type Named = (breadcrumb: string) => Pick<Route, 'data' | 'resolve'>;
/**
 * The title is the same in all editions here, so plain data is enough.
 */
const inCatalogue: Named = (breadcrumb) => ({ data: { breadcrumb, title: 'Catalogue' } });
const inCourses: Named = (breadcrumb) => ({
  data: { breadcrumb },
  resolve: {
    // The title depends on the edition, so it is resolved on navigation and not when the routes
    // are defined. The router runs resolvers in an injection context, which inject needs. Business
    // and b2c both get 'E-learn'.
    title: () => (inject(TenantEdition).name() === 'calculator' ? 'Calculator' : 'E-learn'),
  },
});

/** The pages for the courses of a topic, which open over the page of topics. */
const coursePages = (named: Named, details: Partial<Route> = {}): Routes => [
  {
    ...nestedPage('courses/:topicID', loadCourses, [
      {
        path: 'details/:courseID',
        loadComponent: loadDetails,
        ...named('Course Details'),
        ...details,
      },
    ]),
    ...named('Courses'),
  },
];
/** On phones, the back button leaves a course along the breadcrumb trail. */
const ownCoursePages = coursePages(inCourses, {
  canDeactivate: [() => inject(AuthGuard).canDeactivate()],
});

/**
 * One component serves all three levels of the video pages; the entry under "video" in the route's
 * data tells it which one it is.
 */
const loadVideos = () => import('./videos/videos.component').then((file) => file.VideosComponent);

/**
 * Each "next" is the full address of the level below and must match the nested video paths in
 * learnerRoutes. Details are the last level and so have neither button nor next.
 */
const videos: Readonly<Record<'topics' | 'courses' | 'details', VideoPage>> = {
  topics: {
    title: 'VIDEOS',
    empty: 'NO_VIDEO_TOPICS',
    button: 'VIDEO_COURSES',
    next: ['/videos/courses'],
  },
  courses: {
    title: 'VIDEO_COURSES',
    empty: 'NO_VIDEO_COURSES',
    button: 'VIDEO_DETAILS',
    next: ['/videos/courses/details'],
  },
  details: { title: 'VIDEO_DETAILS', empty: 'NO_VIDEO' },
};

/**
 * Two routes share this page, one with a course id in the address and one without, so the id can
 * be absent.
 */
const loadUndertaking = () =>
  import('./undertaking/undertaking.component').then((file) => file.UndertakingComponent);

/** The pages of courses, library and videos. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    ...nestedPage('videos', loadVideos, [
      {
        ...nestedPage('courses', loadVideos, [
          { path: 'details', loadComponent: loadVideos, data: { video: videos.details } },
        ]),
        data: { video: videos.courses },
      },
    ]),
    data: { video: videos.topics },
  },
  { path: 'undertaking', frame: 'none', loadComponent: loadUndertaking },
  { path: 'undertaking/:courseID', frame: 'none', loadComponent: loadUndertaking },
  {
    ...nestedPage('elearn', loadTopics, [
      ...ownCoursePages,
      { ...nestedPage('subtopic/:topicID', loadTopics, ownCoursePages), ...inCourses('Topics') },
    ]),
    ...inCourses('Topics'),
  },
  {
    path: 'library',
    loadComponent: () =>
      import('./library/library-topic.component').then((file) => file.LibraryTopicComponent),
  },
];

/** The page above the catalogues of all kinds. */
export const loadCatalogue = () =>
  import('./catalogue/catalogue.component').then((file) => file.CatalogueComponent);

/** The pages of the catalogue's courses. */
export const catalogueRoutes: Routes = [
  {
    ...nestedPage('elearn', loadTopics, coursePages(inCatalogue)),
    ...inCatalogue('E-Learning Topic'),
  },
  {
    ...nestedPage('elearnsubtopic/:topicID', loadTopics, coursePages(inCatalogue)),
    ...inCatalogue('Topics'),
  },
];
