/*
 * Maps the addresses of this feature to their components, in one list for learners and one for
 * admins. Each entry loads its component by a dynamic import, so the code is fetched when it is
 * first needed. The paths are flat: a page deeper in the address, such as surveyquestions, isn't a
 * child route but has its whole path spelled out. The survey components spell the same paths in
 * their calls of addressOf, so both places have to change together.
 */
import type { Routes } from '@angular/router';
import type { PageRoute } from '#core/routes';

/** The pages of feedback, surveys and mood meter. */
export const learnerRoutes: readonly PageRoute[] = [
  {
    path: 'feedback/feedbacklist',
    loadComponent: () =>
      import('./feedback-list/agenda-feedback-list.component').then(
        (file) => file.AgendaFeedbackListComponent,
      ),
  },
  {
    path: 'feedback/feedbackform/:formID/:ffId/:mffId',
    // All three parameters are needed for a match. The spec fills them with a course, a form and
    // 0, each encrypted on its own.
    loadComponent: () => import('./feedback-form/feedback-page').then((file) => file.FeedbackPage),
  },
  {
    path: 'managerfeedback',
    loadComponent: () =>
      import('./manager-feedback/manager-feedback.component').then(
        (file) => file.ManagerFeedbackComponent,
      ),
  },
  {
    path: 'survey',
    // This entry has no children, so the router passes over it when the address goes on, and the
    // longer survey paths can follow it.
    loadComponent: () =>
      import('./sample-survey/survey-topic.component').then((file) => file.SurveyTopicComponent),
  },
  {
    path: 'survey/surveylist',
    loadComponent: () =>
      import('./sample-survey/survey-list.component').then((file) => file.SurveyListComponent),
  },
  {
    path: 'survey/surveylist/surveydetails',
    loadComponent: () =>
      import('./sample-survey/survey-details.component').then(
        (file) => file.SurveyDetailsComponent,
      ),
  },
  {
    path: 'survey/surveylist/surveydetails/surveyquestions',
    loadComponent: () =>
      import('./sample-survey/survey-questions.component').then(
        (file) => file.SurveyQuestionsComponent,
      ),
  },
  {
    path: 'survey/surveylist/surveydetails/surveyreport',
    loadComponent: () =>
      import('./sample-survey/survey-report.component').then((file) => file.SurveyReportComponent),
  },
  {
    path: 'moodometer',
    data: { breadcrumb: 'Moodo Meter', title: 'Moodo Meter' },
    loadComponent: () =>
      import('./mood-meter/mood-meter.component').then((file) => file.MoodMeterComponent),
  },
  {
    path: 'moodometer/survey',
    data: { breadcrumb: 'surveyquestions', title: 'Survey' },
    loadComponent: () =>
      import('./mood-meter/mood-survey.component').then((file) => file.MoodSurveyComponent),
  },
  {
    path: 'employeeengagement',
    loadComponent: () =>
      import('./mood-meter/employee-engagement.component').then(
        (file) => file.EmployeeEngagementComponent,
      ),
  },
];
/**
 * Typed as plain Routes, not as a readonly list of PageRoute like the learner's pages.
 */
export const adminRoutes: Routes = [
  {
    path: 'feedbackimport',
    loadComponent: () =>
      import('./feedback-import/feedback-import.component').then(
        (file) => file.FeedbackImportComponent,
      ),
  },
  {
    path: 'feedbacksurvey',
    loadComponent: () =>
      import('./form-builder/index.component').then((file) => file.IndexComponent),
  },
];
