/*
 * Asks the server for one domain's FAQ: the domain ID goes into the query of a single GET, and the
 * reply passes on unchanged.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { faq } from '#protocol/home/paths';
import type { FaqReply } from '#protocol/home/topic-entries';
import { queryText } from '#protocol/query-text';

@Service()
export class FaqService extends BaseService {
  getFaqWithTopic(DomainID: number): Observable<FaqReply> {
    return this.api.get(queryText(faq.getFaqWithTopic, { DomainID }));
  }
}
