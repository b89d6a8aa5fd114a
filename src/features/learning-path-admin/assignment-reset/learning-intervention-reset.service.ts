/*
 * Posts searches for assigned courses, assessments and learning paths, and the request that resets
 * assignments. The three searches share one signature and reply type, so that a caller can pick
 * one by its method name.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AssignedCourse, AssignmentsReply } from '#protocol/course-admin/corrections';
import { learningIntervention } from '#protocol/learning-path-admin/paths';
import type { AssignmentResetRequest } from '#protocol/learning-path-admin/resets';

/** An assignment. The server decides which further columns it has. */
export type AssignedObject = AssignedCourse & Readonly<Record<string, unknown>>;

/**
 * The reply may be null, so callers must allow for that before they read users or assignments.
 */
type Found = Observable<AssignmentsReply<AssignedObject> | null>;

/** Requests that find users' assignments and reset them. */
@Service()
export class LearningInterventionResetService extends BaseService {
  searchCourses(request: object): Found {
    return this.api.post(learningIntervention.getUserAssignedCourses, request);
  }

  searchAssessment(request: object): Found {
    return this.api.post(learningIntervention.getUserAssignedAssessment, request);
  }

  searchLearningPath(request: object): Found {
    return this.api.post(learningIntervention.getUserAssignedLearningPath, request);
  }

  /**
   * Serves all three modules, whatever the path is called; the page puts the module's code into
   * `ObjectCode`.
   */
  resetAssignment(request: AssignmentResetRequest): Observable<unknown> {
    return this.api.post(learningIntervention.resetCourse, request);
  }
}
