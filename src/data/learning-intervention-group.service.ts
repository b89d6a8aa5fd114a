import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { type FoundUsers, learningIntervention } from '#protocol/learning-path-admin';
import type { ReportSearchObject } from '#protocol/reports';

/** Groups of learning items, and the users that they are meant for. */
@Service()
export class LearningInterventionGroupService extends BaseService {
  usersManagement(search: ReportSearchObject): Observable<FoundUsers> {
    return this._baseServiceHelper._apiService.post(learningIntervention.usersList, search);
  }
}
