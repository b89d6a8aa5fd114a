/*
 * Sends the requests of the assessment search and the assignment, and passes the check of a user
 * sheet on to the batch service. The search page fills its topic tree from here. Nothing is stored
 * between calls, and each method returns the observable that it is given.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { BatchAssignmentService } from '#data/classroom/batch-assignment.service';
import type { AssessmentAssignmentReply } from '#protocol/assessments/assignment';
import { AdminAssessment } from '#protocol/assessments/paths';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import type { AdminTopicNode } from '#protocol/course-admin/courses';

type Id = number | string;

/** Requests that find assessments and assign them to users. */
@Service()
export class AssignAssessmentService extends BaseService {
  private readonly batches = inject(BatchAssignmentService);

  getSetTopicList(domainID: Id): Observable<readonly AdminTopicNode[] | null> {
    // The type admits a null reply; the search page maps it to rows with topicRows before its tree
    // sees it.
    return this.api.post(classroomTrainingModuleKeys.topicListDetails, { domainID });
  }

  assignAssessToUser(form: FormData): Observable<readonly AssessmentAssignmentReply[] | null> {
    return this.api.post(AdminAssessment.assignAssessment, form);
  }

  /** Checks the users in a sheet. The reply has those who can't get the assessment. */
  validateUsers(
    ...check: Parameters<BatchAssignmentService['validateUsers']>
  ): ReturnType<BatchAssignmentService['validateUsers']> {
    // Parameters and result come from the batch service's own type, so a changed signature there
    // carries over to here.
    return this.batches.validateUsers(...check);
  }
}
