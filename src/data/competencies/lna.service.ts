import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { CategoryRow, Outcome } from '#protocol/classroom/masters';
import type {
  LnaReportRow,
  LnaUploadResultRow,
  NeededTrainingRecord,
  PositionRow,
  PositionTrainings,
  RequestedTrainingRow,
  RoleHolder,
  RoleRow,
  RoleTrainingRecord,
  RoleTrainingRow,
  TrainingDecisions,
  TrainingRemoval,
  TrainingRow,
} from '#protocol/competencies/needs-analysis';
import { LNA } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import type { Competencies } from '#protocol/reports/filter-lists';
import { competenciesByType } from './competencies-by-type';

/** Which trainings people need for their roles, and which they ask for. */
@Service()
export class LnaService extends BaseService {
  getCompetencyProficiencyType(DomainID: number): Observable<Competencies> {
    return competenciesByType(this.api, DomainID);
  }

  getCategoryList(body: { readonly domainID: number }): Observable<CategoryRow[] | null> {
    return this.api.post(LNA.GetCategory, body);
  }

  getTrainingList(DomainID: number): Observable<TrainingRow[]> {
    return this.api.get(queryText(LNA.GetTrainingList, { DomainID }));
  }

  /** The roles of one user; all roles without a code. */
  getRole(DomainID: number, UserCode: string): Observable<RoleRow[]> {
    return this.api.get(queryText(LNA.GettRole, { DomainID, UserCode }));
  }

  getPositionData(DomainID: number): Observable<PositionRow[]> {
    return this.api.get(queryText(LNA.getPosition, { DomainID }));
  }

  getReportAssingedData(DomainID: number): Observable<LnaReportRow[]> {
    return this.api.get(queryText(LNA.GetReporAssingedtData, { DomainID }));
  }

  getReportRequestedData(DomainID: number): Observable<RequestedTrainingRow[]> {
    return this.api.get(queryText(LNA.GetReportRequestedData, { DomainID }));
  }

  getUserDetails(DomainID: number, UserCodeOrEmail: string): Observable<RoleHolder[] | null> {
    return this.api.get(queryText(LNA.GetUserDetails, { DomainID, UserCodeOrEmail }));
  }

  getAssignedTrainingList(DomainID: number): Observable<RoleTrainingRow[]> {
    return this.api.get(queryText(LNA.GetAssignedTrainingList, { DomainID }));
  }

  postTraining(record: NeededTrainingRecord): Observable<Outcome[]> {
    return this.api.post(LNA.PostTraining, record);
  }

  postRoleTraining(record: RoleTrainingRecord): Observable<string> {
    return this.api.post(LNA.PostRoleTraining, record);
  }

  postXlsxData(body: PositionTrainings): Observable<LnaUploadResultRow[] | null> {
    return this.api.post(LNA.PostXlsxData, body);
  }

  deleteTraining(body: TrainingRemoval): Observable<Outcome[]> {
    return this.api.post(LNA.DeleteTraining, body);
  }

  postTrainingAcceptanceXlsxData(body: TrainingDecisions): Observable<LnaUploadResultRow[] | null> {
    return this.api.post(LNA.PostTrainingAcceptanceExcel, body);
  }
}
