import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { TrainerImportRequest } from '#protocol/classroom/masters';
import {
  type BatchAssignmentResult,
  classroomTrainingModuleKeys,
  type UserCheckRow,
} from '#protocol/classroom/paths';

/** Who can be assigned to training batches. */
@Service()
export class BatchAssignmentService extends BaseService {
  /** The users who can't be taken; nobody when all can. */
  validateUsers(
    domainID: string | number,
    batchIDs: string,
    form: FormData,
  ): Observable<UserCheckRow[] | null> {
    const path = `${classroomTrainingModuleKeys.checkUser}?DomainID=${domainID}`;
    return this.api.post(`${path}&TrainingBatchID=${batchIDs}`, form);
  }

  /** Invites users to batches. */
  assignBatchToUser(form: FormData): Observable<BatchAssignmentResult[] | null> {
    return this.api.post(classroomTrainingModuleKeys.assignBatchToUser, form);
  }

  /** The server's word for what became of it. */
  trainerImport(request: TrainerImportRequest): Observable<string | null> {
    return this.api.post(classroomTrainingModuleKeys.TrainerUsingExcel, request);
  }
}
