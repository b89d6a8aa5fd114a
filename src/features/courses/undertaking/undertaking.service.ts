/*
 * Makes the undertaking page's two requests, one that reads the record for a tenant's domain and
 * one that accepts it.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { LibraryList } from '#protocol/courses/library';
import { Undertaking } from '#protocol/courses/undertaking';
import { queryText } from '#protocol/query-text';

@Service()
export class UndertakingService extends BaseService {
  getUndertaking(DomainID: number): Observable<LibraryList> {
    // Only the domain varies; the range stays at ten entries from the first, of all types.
    const query = { DomainID, startIndex: 1, Count: 10, DocumentType: 'ALL' };
    return this.api.get(queryText(Undertaking.getUndertaking, query));
  }

  /**
   * Accepts the undertaking. The server needs only the signature, so the content doesn't matter.
   */
  setUndertaking(): Observable<unknown> {
    return this.api.post(Undertaking.setUndertaking, 'DUMMY');
  }
}
