/*
 * Fetches the enrolment requests of one domain and posts a decision on a request, both through the
 * `api` of the base class. Neither method handles an error, so that is left to the caller.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import type {
  CatalogueApprovalRecord,
  CatalogueEnrolmentRequest,
} from '#protocol/surveys/feedback';
import { managerfeedback } from '#protocol/surveys/paths';

/** Requests for courses that the team wants, and the manager's answers. */
@Service()
export class ManagerFeedbackService extends BaseService {
  /**
   * A reply of null becomes an empty list, so callers can loop over the rows without a check.
   */
  getcatalogueusers(domainID: string | number): Observable<CatalogueEnrolmentRequest[]> {
    return this.api
      .get<CatalogueEnrolmentRequest[] | null>(
        queryText(managerfeedback.Users, { DomainID: domainID }),
      )
      .pipe(map((rows) => rows ?? []));
  }

  catlogueapprove(record: CatalogueApprovalRecord): Observable<unknown> {
    return this.api.post(managerfeedback.Approve, record);
  }
}
