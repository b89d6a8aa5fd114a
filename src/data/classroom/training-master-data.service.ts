import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AgendaDetails } from '#protocol/classroom/agenda';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { elearn } from '#protocol/courses/paths';
import { queryText } from '#protocol/query-text';
import { masterRecord, trainingMasters } from './training-masters';

type Id = number | string;

/** The agenda of a batch, its certificate, and the lists that trainings are put together from. */
@Service()
export class TrainingMasterDataService extends BaseService {
  /** The partners whose names may stand on certificates. */
  private readonly partners = this._baseServiceHelper._appSessionObject.readSettings(
    'txtIgnoreThirdPartyCertificate',
  ).txtIgnoreThirdPartyCertificate;

  getTrainingAgendaDetails(
    DomainID: Id,
    TrainingBatch_ID: Id,
    UserType: string,
  ): Observable<AgendaDetails | null> {
    return this.api.get(queryText(paths.agendaDetails, { DomainID, TrainingBatch_ID, UserType }));
  }

  getSetTrainingList(mode: string, record: object): Observable<unknown> {
    return this.master('trainings', mode, record);
  }

  getSetCategoryList(mode: string, record: object): Observable<unknown> {
    return this.master('categories', mode, record);
  }

  getSetLevelList(mode: string, record: object): Observable<unknown> {
    return this.master('levels', mode, record);
  }

  getSetTrainerList(mode: string, record: object): Observable<unknown> {
    return this.master('trainers', mode, record);
  }

  getSetVenueList(mode: string, record: object): Observable<unknown> {
    return this.master('venues', mode, record);
  }

  getSetTopicList(mode: string, record: object): Observable<unknown> {
    return this.master('topics', mode, record);
  }

  getSetCertificateList(mode: string, record: object): Observable<unknown> {
    return this.master('certificates', mode, record);
  }

  getSetFeedbackList(mode: string, record: object): Observable<unknown> {
    return this.master('feedbackForms', mode, record);
  }

  getSetLanguageList(mode: string, record: object): Observable<unknown> {
    return this.master('languages', mode, record);
  }

  getSetAssesmentList(mode: string, record: object): Observable<unknown> {
    return this.master('assessments', mode, record);
  }

  addTrainingBatch(record: object): Observable<unknown> {
    return this.api.post(paths.addTrainingBatch, record);
  }

  getTrainingBatchData(DomainID: Id, TrainingBatchID: Id): Observable<unknown> {
    const path = `${paths.getBatchDetails}${encodeURIComponent(TrainingBatchID)}`;
    return this.api.get(queryText(path, { DomainID, TrainingBatchID }));
  }

  /** The path of the file that the server has made, below the tenant's address. */
  loadCertificate(
    DomainID: Id,
    ModuleType: string,
    ModuleName: string,
    ModuleDate: string,
    ModuleScore: Id,
    UserName: string,
    partner = '',
  ): Observable<string> {
    const isTold = this.partners.toUpperCase().includes(partner.toUpperCase());
    const order = { DomainID, ModuleType, ModuleName, ModuleDate, ModuleScore, UserName };
    const ThirdParty = isTold ? partner : '';
    return this.api.get(queryText(elearn.viewCertificate, { ...order, ThirdParty }));
  }

  deleteCertificate(DomainID: Id, CertificateName: string): Observable<unknown> {
    return this.api.get(queryText(elearn.removeCertificate, { DomainID, CertificateName }));
  }

  private master(
    name: keyof typeof trainingMasters,
    mode: string,
    record: object,
  ): Observable<unknown> {
    const master = trainingMasters[name];
    return this.api.post(master.path, masterRecord(master, mode, record));
  }
}
