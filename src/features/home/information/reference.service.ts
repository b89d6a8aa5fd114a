/*
 * Requests the references of one domain, with the domain ID in the query; sorting them under their
 * topics is left to the component.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { reference } from '#protocol/home/paths';
import type { ReferencesReply } from '#protocol/home/topic-entries';
import { queryText } from '#protocol/query-text';

@Service()
export class ReferenceService extends BaseService {
  getReferenceData(DomainID: number): Observable<ReferencesReply> {
    return this.api.get(queryText(reference.getReferenceData, { DomainID }));
  }
}
