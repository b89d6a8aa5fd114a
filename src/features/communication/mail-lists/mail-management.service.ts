/*
 * Builds the requests that read, add and remove the addresses of a mail list, and the one for the
 * domains. Each method returns the reply as an Observable and leaves its meaning and any failure
 * to the caller.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  MailDomainRow,
  SuppressionAddRecord,
  SuppressionDeleteRecord,
  SuppressionListReply,
} from '#protocol/communication/mail-lists';
import { mailManagement } from '#protocol/communication/paths';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';

/** Requests for the mail provider's lists of addresses. */
@Service()
export class MailManagementService extends BaseService {
  getSuppressions(
    domainName: string,
    suppressionType: number,
  ): Observable<SuppressionListReply | null> {
    return this.api.get(queryText(mailManagement.Suppressions, { domainName, suppressionType }));
  }

  getdomain(): Observable<readonly MailDomainRow[]> {
    // The reply may be null, so it passes through `listOf` before callers map over it.
    return this.api
      .get<readonly MailDomainRow[] | null>(mailManagement.GetDomains)
      .pipe(map(listOf));
  }

  addsuppression(
    suppressionType: number,
    domainName: string,
    address: string,
  ): Observable<unknown> {
    const query = { domainName, suppressionType, address };
    // All values travel in the query; the body is just an empty array. The method below posts to
    // the same path, but with a record as the body.
    return this.api.post(queryText(mailManagement.addSuppressions, query), []);
  }

  addsuppressionBounceOrWhiteList(record: SuppressionAddRecord): Observable<unknown> {
    return this.api.post(mailManagement.addSuppressions, record);
  }

  /** Removes an address, or marks it as reviewed. */
  deleteDomain(record: SuppressionDeleteRecord): Observable<unknown> {
    // Both go to the same path, so the record's `IsDelete` and `IsReviewed` have to tell them
    // apart.
    return this.api.post(mailManagement.DeleteSuppression, record);
  }
}
