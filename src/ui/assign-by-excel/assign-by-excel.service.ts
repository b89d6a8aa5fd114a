import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { ObjectsToUser } from '#protocol/audiences/assignment';

@Service()
export class AssignByExcelService extends BaseService {
  assginByExcelImport(request: ObjectsToUser): Observable<{ readonly Response?: string }[] | null> {
    return this.api.post(AdminAssessment.LearningInterventionsAssignment, request);
  }
}
