import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  CompetencyRecord,
  CompetencyRow,
  CompetencyTypeRecord,
  CompetencyTypeRow,
} from '#protocol/competencies/competencies';
import { competency } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import { type ListReply, messageOf, rowsOf } from './framework-replies';

/** What people can learn to do, by types. */
@Service()
export class CompetencyService extends BaseService {
  getCompetencyTypes(domainID: number): Observable<readonly CompetencyTypeRow[]> {
    const address = queryText(competency.CompetencyTypes, { Ref_Domain_ID: domainID });
    return this.api.get<ListReply<CompetencyTypeRow>>(address).pipe(map(rowsOf));
  }

  addCompetencyType(record: CompetencyTypeRecord): Observable<string> {
    return this.api.post(competency.AddCompetencyType, record).pipe(map(messageOf));
  }

  modifyCompetencyType(record: CompetencyTypeRecord): Observable<string> {
    return this.api.post(competency.ModifyCompetencyType, record).pipe(map(messageOf));
  }

  removeCompetencyType(record: CompetencyTypeRecord): Observable<string> {
    return this.api.post(competency.RemoveCompetencyType, record).pipe(map(messageOf));
  }

  getCompetencyList(domainID: number): Observable<readonly CompetencyRow[]> {
    const address = queryText(competency.Competencies, { Ref_Domain_ID: domainID });
    return this.api.get<ListReply<CompetencyRow>>(address).pipe(map(rowsOf));
  }

  createCompetency(record: CompetencyRecord): Observable<string> {
    return this.api.post(competency.AddCompetency, record).pipe(map(messageOf));
  }

  modifyCompetency(record: CompetencyRecord): Observable<string> {
    return this.api.post(competency.ModifyCompetency, record).pipe(map(messageOf));
  }

  deletecompetency(record: CompetencyRecord): Observable<string> {
    return this.api.post(competency.RemoveCompetency, record).pipe(map(messageOf));
  }
}
