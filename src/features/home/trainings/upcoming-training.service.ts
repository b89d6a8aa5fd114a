/*
 * Fetches the training rows of a domain with one request and turns a null reply into an empty
 * list.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { widgetsModuleKeys } from '#protocol/home/paths';
import type { TrainingRow } from '#protocol/home/home-boxes';
import { queryText } from '#protocol/query-text';

/** Requests for the learner's next classroom trainings. A count of 0 means all. */
@Service()
export class UpcomingTrainingService extends BaseService {
  getUpcomingTraining(
    domainID: string | number,
    _startIndex: number,
    count: number,
  ): Observable<TrainingRow[]> {
    // The start is 0 whatever the caller passes; only the count limits the reply, so 5 asks for
    // five rows from the first.
    const query = { DomainID: domainID, startIndex: 0, count };
    return this.api
      .get<TrainingRow[] | null>(queryText(widgetsModuleKeys.trainingList, query))
      .pipe(map((rows) => rows ?? []));
  }
}
