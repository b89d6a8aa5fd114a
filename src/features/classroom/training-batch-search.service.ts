/*
 * Gathers the requests of the batch search in one service. The search itself and the change of
 * batches go straight to the API, while master data, session details and feedback are handed to
 * the services that already have them. It keeps no results; each method returns the observable of
 * its request.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import {
  type BatchActionRecord,
  type BatchActionReply,
  classroomTrainingModuleKeys as paths,
} from '#protocol/classroom/paths';
import type { TrainingActionReply, TrainingSessionRow } from '#protocol/classroom/trainings';
import { queryText } from '#protocol/query-text';
import type { MasterFilterGroup } from '#protocol/reports/paths';
import { UserSearchService } from '#data/users/user-search.service';
import type { TrainingBatchFilterRequest } from './batch-filter-request';
import { TrainingCalenderService } from './training-calender.service';

type Id = number | string;

/** Requests that find training batches, and act on them. */
@Service()
export class TrainingBatchSearchService extends BaseService {
  private readonly users = inject(UserSearchService);
  private readonly trainings = inject(TrainingCalenderService);

  getMasterData(domainID: number, userAccountID: number): Observable<MasterFilterGroup[]> {
    return this.users.getUserMaster(domainID, userAccountID);
  }

  /**
   * Finds batches. Lists of ids are joined by ",", days are written 2026/03/09, and empty filters
   * limit nothing.
   */
  getBatchList(
    DomainID: Id,
    MasterIDs: Id = '',
    CategoryIDs: Id = '',
    TrainingIDs: Id = '',
    VenueIDs: Id = '',
    SearchBy = 'USERCODE',
    TrainerCodeOrName = '',
    TrainingType: Id = '',
    AssessIDs: Id = '',
    AssessSequence: Id = '',
    BatchID: Id = '',
    BatchStatus = '',
    FrmDate = '',
    ToDate = '',
    IsMandatory = 'ALL',
    TrainingBatchType = 'ALL',
  ): Observable<TrainingBatchSearchRow[] | null> {
    // Only these filters get the placeholder for empty values below. The names become the query's
    // parameter names, so renaming one changes the request.
    const filters = {
      MasterIDs,
      CategoryIDs,
      TrainingIDs,
      VenueIDs,
      SearchBy,
      TrainerCodeOrName,
      TrainingType,
      AssessIDs,
      AssessSequence,
      BatchID,
      BatchStatus,
      FrmDate,
      ToDate,
    };
    // The query writes an unset filter as '0'. The test is for falsy values, so '' and the number
    // 0 both become '0', while '12,15' stays. With the defaults, SearchBy is still sent as
    // USERCODE, next to a TrainerCodeOrName of '0'.
    const sent = Object.fromEntries(
      Object.entries(filters).map(([name, value]) => [name, value || '0']),
    );
    // The domain and the two filters that default to ALL bypass that replacement and go out as
    // given.
    const query = { DomainID, ...sent, IsMandatory, TrainingBatchType };
    return this.api.get(queryText(paths.trainigList, query));
  }

  /**
   * Unlike `getBatchList`, this posts its filters as one object and changes none of them.
   */
  getFiltersTrainingList(
    request: TrainingBatchFilterRequest,
  ): Observable<TrainingBatchSearchRow[]> {
    return this.api.post(paths.filtersTrainingList, request);
  }

  getTrainningSessionDetails(
    domainID: Id,
    batchID: Id,
  ): Observable<readonly TrainingSessionRow[] | null> {
    return this.trainings.getTrainningSessionDetails(domainID, batchID);
  }

  /**
   * Takes the batch first and the domain second, the reverse of `getTrainningSessionDetails`. Both
   * may be strings, so swapped arguments would still compile. The domain is made a number for the
   * service; text that isn't numeric would become NaN.
   */
  initiateFeedback(batchID: Id, domainID: Id): Observable<readonly TrainingActionReply[] | null> {
    return this.trainings.initiateFeedback(batchID, Number(domainID));
  }

  /** Acts on batches, whose ids are joined by ",". */
  deleteActicveDective(
    trainingBatchIDs: string,
    domainID: number,
    Action: BatchActionRecord['Action'],
    response: '' = '',
  ): Observable<BatchActionReply[] | null> {
    // One record covers all the batches, so they share the same action. The type of `response`
    // allows nothing but an empty string.
    const record: BatchActionRecord = { trainingBatchIDs, domainID, Action, response };
    return this.api.post(paths.deleteActiveDeactive, record);
  }
}
