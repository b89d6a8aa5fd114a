/*
 * Maps addresses to the pages for assessments, in separate lists for links from other systems,
 * learners, the catalogue and administration. The pages are imported when a route first needs
 * them, so that their code stays out of the first download. Learners and the catalogue share the
 * same nested pages for lists and details.
 */
import type { Routes } from '@angular/router';
import { nestedPage, type PageRoute } from '#core/routes';
import { leaveUploads } from '#ui/file-field/leave-uploads';
import { takeCredential } from './launch-credential';

/**
 * This page serves the first level of topics and the subtopics, which differ by `topicID` in the
 * address.
 */
const loadTopics = () =>
  import('./topic-list/assess-topic.component').then((file) => file.AssessTopicComponent);
const loadAssessments = () =>
  import('./assessment-list/assess-list.component').then((file) => file.AssessListComponent);
const loadDetails = () =>
  import('./assessment-details/assess-details.component').then(
    (file) => file.AssessDetailsComponent,
  );

/**
 * Two routes below share this page, and `variant` in the route's data tells them apart.
 */
const loadSearch = () =>
  import('./assignment/search-assessment.component').then((file) => file.SearchAssessmentComponent);

/** The pages for the assessments of a topic, which open over the page of topics. */
const listPages: Routes = [
  nestedPage('assesslist/:topicID', loadAssessments, [
    { path: 'assessdetails/:assessID', loadComponent: loadDetails },
  ]),
];

/** The page by which other systems open a single assessment. */
export const entryRoutes: readonly PageRoute[] = [
  {
    path: 'launchassessment',
    canActivate: [takeCredential],
    // The guard runs before the page is made. That order matters, since the page takes the
    // credential as soon as its fields are set.
    loadComponent: () =>
      import('./assessment-launch.component').then((file) => file.AssessmentLaunch),
  },
];
/**
 * The list opens over either page of topics: `assess/assesslist/…` over the first level,
 * `assess/subtopic/…/assesslist/…` over a subtopic. `AssessListComponent` builds its breadcrumb
 * addresses from these paths, so a change here has to be made there too.
 */
export const learnerRoutes: readonly PageRoute[] = [
  nestedPage('assess', loadTopics, [
    ...listPages,
    nestedPage('subtopic/:topicID', loadTopics, listPages),
  ]),
];

/** The pages of the catalogue's assessments. */
export const catalogueRoutes: Routes = [
  nestedPage('assess', loadTopics, listPages),
  nestedPage('subtopic/:topicID', loadTopics, listPages),
];

/**
 * The editor opens with an `assessid` for an existing assessment, and without one otherwise.
 */
const loadEditor = () =>
  import('#ui/assessment-editor/assessment-add.component').then(
    (file) => file.AssessmentAddComponent,
  );

/**
 * These paths share the prefix `assess` with the learner's pages, so a new one must not coincide
 * with a path there if both lists hang under the same parent.
 */
export const adminRoutes: Routes = [
  { path: 'assessment/edit', loadComponent: loadEditor },
  { path: 'assessment/edit/:assessid', loadComponent: loadEditor },
  {
    path: 'assessment/categories',
    loadComponent: () =>
      import('./categories/assessment-category.component').then(
        (file) => file.AssessmentCategoryComponent,
      ),
  },
  {
    path: 'assess/questionlist',
    loadComponent: () =>
      import('./questions/question-list.component').then((file) => file.QuestionListComponent),
  },
  {
    path: 'assess/importquestions',
    loadComponent: () =>
      import('./questions/question-bank-import.component').then(
        (file) => file.QuestionBankImportComponent,
      ),
  },
  ...['assess/addmodifyquestion', 'assess/addmodifyquestion/:questionId'].map((path) => ({
    path,
    canDeactivate: [leaveUploads],
    // Both addresses, with and without a question's ID, get the same guard, which is asked before
    // the learner's browser leaves the page.
    loadComponent: () =>
      import('./questions/add-modify-question.component').then(
        (file) => file.AddModifyQuestionComponent,
      ),
  })),
  { path: 'searchassess', loadComponent: loadSearch },
  { path: 'assessment/list', data: { variant: 'list' }, loadComponent: loadSearch },
  {
    path: 'assessment/unlock',
    loadComponent: () =>
      import('./unlocking/unlock-assessment.component').then(
        (file) => file.UnlockAssessmentComponent,
      ),
  },
  {
    path: 'assess/searchuser',
    data: { next: ['assess', 'assign'] },
    // `next` names the start of the address that follows the choice of users, which is the route
    // `assess/assign/:params` below.
    loadComponent: () =>
      import('./assignment/assess-search-user.component').then(
        (file) => file.AssessSearchUserComponent,
      ),
  },
  {
    path: 'assess/assign/:params',
    loadComponent: () =>
      import('./assignment/assign-assessment.component').then(
        (file) => file.AssignAssessmentComponent,
      ),
  },
  {
    path: 'assess/assignbyexcel',
    data: { kind: 'assessments' },
    // The page lies in the shared `#ui` folder and isn't made for assessments alone, so the
    // route's data has to name the `kind`.
    loadComponent: () =>
      import('#ui/assign-by-excel/assign-by-sheet-page').then((file) => file.AssignBySheetPage),
  },
];
