import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { classroomTrainingModuleKeys, type NewTrainingRequest } from '#protocol/classroom/paths';

/** Requests for trainings that aren't offered. */
@Service()
export class RequestNewTrainingService extends BaseService {
  postRequestNewTrainingDetails(request: NewTrainingRequest): Observable<unknown> {
    return this.api.post(classroomTrainingModuleKeys.requestNewTraining, request);
  }
}
