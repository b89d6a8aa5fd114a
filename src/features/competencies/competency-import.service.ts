/*
 * Sends the requests for importing and mapping competencies. Replies are reduced to a message or
 * to rows before callers see them, except for the role mapping, whose reply is passed on as it
 * came. Reading and saving the master mapping share one path and differ in method and parameters.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { CompetencyImport, UserMasterMappingRow } from '#protocol/competencies/competencies';
import { competency } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import { type ListReply, messageOf, rowsOf } from '#data/competencies/framework-replies';

/** Requests that import competencies, and map user masters to them. */
@Service()
export class CompetencyImportService extends BaseService {
  uploadCompetency(request: CompetencyImport): Observable<string> {
    return this.api.post(competency.importCompetencyProficiency, request).pipe(map(messageOf));
  }

  uploadCompetencyRoleMapping(body: unknown): Observable<unknown> {
    return this.api.post(competency.importCompetencyProficiencyRoleMapping, body);
  }

  /**
   * The same domain is sent under two names.
   */
  competancyMapping(domainID: number, userID: string): Observable<readonly UserMasterMappingRow[]> {
    const address = queryText(competency.competencyMasterMapping, {
      DomainId: domainID,
      UserDomainIds: domainID,
      UserID: userID,
    });
    return this.api.get<ListReply<UserMasterMappingRow>>(address).pipe(map(rowsOf));
  }

  /** Saves the mapped masters, whose ids are joined by ",". The comma isn't escaped. */
  submitMapping(domainID: number, userID: string, masters: string): Observable<string> {
    // CompetencyIds must stay last, since the ids are appended to the end of this address: "4,7"
    // makes it end in "4,7". The body stays empty.
    const address = queryText(competency.competencyMasterMapping, {
      DomainId: domainID,
      UserID: userID,
      CompetencyIds: '',
    });
    return this.api.post(address + masters, '').pipe(map(messageOf));
  }
}
