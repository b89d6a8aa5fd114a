import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { type FoundUsers, learningIntervention } from '#protocol/learning-path-admin/paths';
import type { ReportSearchObject } from '#protocol/reports/paths';

/** Groups of learning items, and the users that they are meant for. */
@Service()
export class LearningInterventionGroupService extends BaseService {
  usersManagement(search: ReportSearchObject): Observable<FoundUsers> {
    return this.api.post(learningIntervention.usersList, search);
  }
}
