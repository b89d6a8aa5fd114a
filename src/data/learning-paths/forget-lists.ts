import { inject } from '@angular/core';
import { AssessmentListStore } from '../assessments/assessment-list-store';
import { CourseListStore } from '../courses/course-list-store';

/**
 * Gives what a page calls when the learner has joined a path. That brings courses and assessments
 * which his lists lack, so these are asked for anew when they show next.
 */
export function injectForgetLists(): () => void {
  const assessments = inject(AssessmentListStore);
  const courses = inject(CourseListStore);
  return () => {
    assessments.forget();
    courses.forget();
  };
}
