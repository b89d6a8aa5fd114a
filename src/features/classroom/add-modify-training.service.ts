/*
 * Sends the requests for training batches, training names, venues and the lists that a batch is
 * put together from, and returns the replies as observables. The methods with a mode, and the two
 * venue methods that fix it to POST, go through `master`, which takes the address and the shape of
 * the body from `trainingMasters`. The others name their own path and put their parameters into
 * the query, the body or both. The class adds no state of its own, so the calls don't depend on
 * each other's order.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { BatchReply, StoredBatch, TrainingBatchData } from '#protocol/classroom/batches';
import type {
  CategoryRecord,
  CategoryRow,
  CertificateEntry,
  ImportedVenue,
  Outcome,
  TrainerBookingRow,
  TrainingNameAction,
  TrainingNameEntry,
  TrainingNameRecord,
  TrainingNameRow,
  VenueActionRecord,
  VenueBookingRow,
  VenueDetails,
  VenueRecord,
  VenueRow,
} from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type { TopicRequest } from '#protocol/course-admin/courses';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import type { AssessmentEntry, FeedbackEntry, TopicEntry } from '#protocol/reports/filter-lists';
import { masterRecord, trainingMasters } from '#data/classroom/training-masters';

/**
 * IDs may come as numbers or as text, since both end up as text in a query.
 */
type Id = number | string;
type OfTenant = { readonly domainID: number };

/** Requests of the administration for training batches, and for the lists in their form. */
@Service()
export class AddModifyTrainingService extends BaseService {
  getSetTrainingList(
    mode: string,
    record: OfTenant | TrainingNameRecord,
  ): Observable<TrainingNameEntry[]> {
    return this.master('trainings', mode, record);
  }

  getSetCategoryList(
    mode: string,
    record: OfTenant | Partial<CategoryRecord>,
  ): Observable<CategoryRow[]> {
    return this.master('categories', mode, record);
  }

  getSetCertificateList(mode: string, record: OfTenant): Observable<CertificateEntry[]> {
    return this.master('certificates', mode, record);
  }

  getSetFeedbackList(mode: string, record: OfTenant): Observable<FeedbackEntry[]> {
    return this.master('feedbackForms', mode, record);
  }

  /**
   * The tenant is called `domain_ID` in this record, not `domainID` as in `OfTenant`, so the two
   * can't be swapped.
   */
  getSetTrainerList(
    mode: string,
    record: { readonly domain_ID: number },
  ): Observable<TrainerBookingRow[]> {
    return this.master('trainers', mode, record);
  }

  getSetVenueList(mode: string, record: OfTenant): Observable<VenueBookingRow[]> {
    return this.master('venues', mode, record);
  }

  /**
   * Takes an incomplete record and fixes the mode. Four methods here share the master `venues`, so
   * a change to its entry in `trainingMasters` reaches them all.
   */
  postSetVenueList(record: Partial<VenueRecord>): Observable<VenueBookingRow[]> {
    return this.master('venues', 'POST', record);
  }

  getSetVenue(mode: string, record: VenueRecord): Observable<VenueBookingRow[]> {
    return this.master('venues', mode, record);
  }

  postXlsxDataa(record: ImportedVenue): Observable<VenueBookingRow[]> {
    return this.master('venues', 'POST', record);
  }

  getSetAssesmentList(mode: string, record: OfTenant): Observable<AssessmentEntry[]> {
    return this.master('batchAssessments', mode, record);
  }

  /**
   * Returns the same kind of entries as `getSetAssesmentList`, but asks by GET at a path of its
   * own, with the topic fixed at 0.
   */
  getAssessmentList(DomainID: Id): Observable<AssessmentEntry[]> {
    return this.api.get(queryText(paths.assessmentList, { DomainID, TopicID: 0 }));
  }

  getSetTopicList(mode: string, record: TopicRequest): Observable<TopicEntry[]> {
    return this.master('topics', mode, record);
  }

  getTraningNameList(DomainID: Id): Observable<TrainingNameRow[]> {
    return this.api.get(queryText(paths.getTraningNameList, { DomainID }));
  }

  trainingManage(record: TrainingNameAction): Observable<Outcome[]> {
    return this.api.post(paths.trainingManage, record);
  }

  getVenueList(DomainID: Id, VenueName: string, VenueDetailName: string): Observable<VenueRow[]> {
    return this.api.get(queryText(paths.getVenueList, { DomainID, VenueName, VenueDetailName }));
  }

  getModifyVenueList(VenueDetailID: Id, DomainID: Id): Observable<readonly VenueDetails[]> {
    const path = queryText(paths.getModifyVenueList, { DomainID, VenueDetailID });
    // The reply can be null. `listOf` makes a list of it, so callers can go through the result
    // without a check.
    return this.api.get<readonly VenueDetails[] | null>(path).pipe(map(listOf));
  }

  venueManage(record: VenueActionRecord): Observable<Outcome[]> {
    return this.api.post(paths.venueManage, record);
  }

  /**
   * A null reply is passed on as it is, unlike in `getModifyVenueList`, so callers have to check
   * for it.
   */
  addTrainingBatch(batch: TrainingBatchData): Observable<BatchReply | null> {
    return this.api.post(paths.addTrainingBatch, batch);
  }

  getTrainingBatchData(DomainID: Id, TrainingBatchID: Id): Observable<StoredBatch | null> {
    // The ID goes out twice: for batch 14 the path ends in 14 and the query holds
    // `TrainingBatchID=14` as well.
    const path = `${paths.getBatchDetails}${TrainingBatchID}`;
    return this.api.get(queryText(path, { DomainID, TrainingBatchID }));
  }

  /** Uploads a document. The reply's value is its wrapped address, or the reason for a refusal. */
  uploadDocumentToServer(
    DomainID: Id,
    Ref_User_Id: Id,
    form: FormData,
  ): Observable<{ readonly Key: string; readonly Value: string }> {
    // The IDs travel in the query because the form data takes up the whole body.
    const query = { DomainID, ModuleName: 'LIBRARYADMINDOCUMENT', Ref_User_Id };
    return this.api.post(queryText(paths.saveFile, query), form);
  }

  /**
   * Reads and changes alike go out as an HTTP POST; `mode` isn't the HTTP method but a value that
   * `masterRecord` gets for the body. `Rows` is inferred from the return type of the calling
   * method and isn't checked against `name`, so a wrong pair compiles and shows only when the rows
   * are used.
   */
  private master<Rows>(
    name: keyof typeof trainingMasters,
    mode: string,
    record: object,
  ): Observable<Rows> {
    const master = trainingMasters[name];
    return this.api.post(master.path, masterRecord(master, mode, record));
  }
}
