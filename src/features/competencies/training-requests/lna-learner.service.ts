/*
 * Turns the learner's three requests to the needs analysis into typed API calls: two reads, which
 * carry the domain in the query, and one write, which sends the wishes as its body.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { Outcome } from '#protocol/classroom/masters';
import type {
  RequestedTrainingRow,
  TrainingRow,
  TrainingWishes,
} from '#protocol/competencies/needs-analysis';
import { LNA } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';

/** Requests for the trainings that a learner can ask for, and has asked for. */
@Service()
export class LnaLearnerService extends BaseService {
  getTrainingList(DomainID: number): Observable<TrainingRow[]> {
    return this.api.get(queryText(LNA.GetTrainingList, { DomainID }));
  }

  getRequestedTraining(DomainID: number): Observable<RequestedTrainingRow[]> {
    return this.api.get(queryText(LNA.GetRequestedTraining, { DomainID }));
  }

  /**
   * The outcome is in the answer itself, so the caller has to read the rows to learn whether the
   * wishes were taken.
   */
  postRequestNewTraining(body: TrainingWishes): Observable<Outcome[]> {
    return this.api.post(LNA.PostRequestNewTraining, body);
  }
}
