/*
 * Shows `app-quiz` with the `run` and `putAway` inherited from `QuizFace`, and adds the names of
 * the course fields concerned. `LaunchAssessmentQuizComponent` builds its own list on
 * `assessmentFields`, so a name added or removed here changes both components.
 */
import { Component } from '@angular/core';
import type { CourseFields } from '#data/courses/on-phone/device-courses';
import { Quiz } from './quiz';
import { QuizFace } from './quiz-face';

/** What a course's own assessments change of it. */
export const assessmentFields = [
  'PostAssess_Availibility',
  'PostAssessmentNoOfAttempts',
  'PostAssessmentStatus',
  'PostAssessmentYourHighScore',
  'Post_ScoreDisplay_Text',
  'PreAssess_Availibility',
  'PreAssessmentNoOfAttempts',
  'PreAssessmentstatus',
  'PreAssessmentyourhighscore',
  'Pre_ScoreDisplay_Text',
  'assessmentStatus',
] as const satisfies CourseFields;

/** A quiz within a page. */
@Component({
  selector: 'app-assessment-quiz',
  template: '<app-quiz [run]="run" (putAway)="putAway()" />',
  imports: [Quiz],
})
export class AssessmentQuizComponent extends QuizFace {
  protected readonly courseFields = assessmentFields;
}
