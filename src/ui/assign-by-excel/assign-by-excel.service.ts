/*
 * Sends the two requests behind assigning by spreadsheet. The check of the users goes through the
 * batch service, while the assignment itself is posted straight to the admin endpoint. Both
 * observables are handed back as they come, so reading the reply is left to the caller.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { BatchAssignmentService } from '#data/classroom/batch-assignment.service';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { ObjectsToUser } from '#protocol/audiences/assignment';
import type { UserCheckRow } from '#protocol/classroom/paths';

@Service()
export class AssignByExcelService extends BaseService {
  private readonly batches = inject(BatchAssignmentService);

  /** The users who can't be taken; the batch is "0" here. */
  validateUsers(
    domainID: string | number,
    batchID: string,
    form: FormData,
  ): Observable<UserCheckRow[] | null> {
    return this.batches.validateUsers(domainID, batchID, form);
  }

  /**
   * The reply may be null, and a row may lack `Response`, so a caller has to allow for both.
   */
  assginByExcelImport(request: ObjectsToUser): Observable<{ readonly Response?: string }[] | null> {
    return this.api.post(AdminAssessment.LearningInterventionsAssignment, request);
  }
}
