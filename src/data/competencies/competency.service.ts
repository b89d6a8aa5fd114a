import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { CompetencyRecord, CompetencyTypeRecord } from '#protocol/competencies/competencies';
import { competency } from '#protocol/competencies/paths';

/** What people can learn to do. The replies are JSON in a text. */
@Service()
export class CompetencyService extends BaseService {
  addCompetencyType(type: CompetencyTypeRecord): Observable<unknown> {
    return this.api.post(competency.AddCompetencyType, type);
  }

  createCompetency(record: CompetencyRecord): Observable<unknown> {
    return this.api.post(competency.AddCompetency, record);
  }
}
