/*
 * Searches training batches with one GET that carries every filter, set or not. Only the tenant is
 * required; the other arguments are positional with defaults, so passing undefined skips one.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { queryText } from '#protocol/query-text';

type Id = number | string;

/** Finds batches of trainings. */
@Service()
export class TrainingBatchSearchService extends BaseService {
  /** Lists of ids are joined by ",", days go as 2026/03/09; what is empty narrows nothing. */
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
  ): Observable<TrainingBatchSearchRow[]> {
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
    // The server gets "0" for an unset filter: `VenueIDs` '' goes as "0", while "3,4" stays as it
    // is. A number 0 also becomes "0".
    const sent = Object.fromEntries(
      Object.entries(filters).map(([name, value]) => [name, value || '0']),
    );
    // These two stay out of the replacement above, since their word for no restriction is 'ALL'.
    const query = { DomainID, ...sent, IsMandatory, TrainingBatchType };
    return this.api.get(queryText(paths.trainigList, query));
  }
}
