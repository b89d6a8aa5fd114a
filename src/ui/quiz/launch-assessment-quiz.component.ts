/*
 * Shows the same quiz on the same base class as `AssessmentQuizComponent`, but with a longer list
 * of course fields.
 */
import { Component } from '@angular/core';
import type { CourseFields } from '#data/courses/on-phone/device-courses';
import { assessmentFields } from './assessment-quiz.component';
import { Quiz } from './quiz';
import { QuizFace } from './quiz-face';

/** A quiz within a page of the portal for customers, or on a page of its own. */
@Component({
  selector: 'app-launch-assessment-quiz',
  template: '<app-quiz [run]="run" (putAway)="putAway()" />',
  imports: [Quiz],
})
export class LaunchAssessmentQuizComponent extends QuizFace {
  /**
   * Starts with the shared assessment fields and adds those of the course as a whole, such as its
   * status, score and certificate. Fields for both components belong in `assessmentFields`.
   */
  protected readonly courseFields: CourseFields = [
    ...assessmentFields,
    'LearningPathIDs',
    'Score',
    'courseStatus',
    'feedback_Form',
    'IsCertificate',
    'certificateURL',
    'IsCourseExpired',
    'isMobileCompatible',
    'courseLevel',
    'CourseExpiredOn',
    'downloadURL',
    'CourseOrientations',
    'CourseCompletionDate',
    'rating',
    'Availibility',
    'CourselaunchURL',
    'allRatings',
  ];
}
