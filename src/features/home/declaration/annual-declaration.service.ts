/*
 * Builds the requests for a user's annual declaration: two reads that carry the domain and user
 * IDs in the query, and one write that sends the whole record as the body. Each method hands back
 * what the inherited `api` returns, with no handling of errors here.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AnnualDeclarationModel, SignedCount } from '#protocol/home/declaration';
import { AnnualDeclaration } from '#protocol/home/paths';
import { queryText } from '#protocol/query-text';

@Service()
export class AnnualDeclarationService extends BaseService {
  getAnnualDeclarationAssignment(DomainID: number, UserID: number): Observable<unknown> {
    const path = AnnualDeclaration.getAnnualDeclarationAssignment;
    return this.api.get(queryText(path, { DomainID, UserID }));
  }

  getAnnualDeclarationSubmittedUserCount(
    DomainID: number,
    UserID: number,
  ): Observable<SignedCount> {
    const path = AnnualDeclaration.getAnnualDeclarationSubmittedUserCount;
    return this.api.get(queryText(path, { DomainID, UserID }));
  }

  postAnnualDeclarationFormDetail(record: AnnualDeclarationModel): Observable<unknown> {
    return this.api.post(AnnualDeclaration.postAnnualDeclarationFormDetail, record);
  }
}
