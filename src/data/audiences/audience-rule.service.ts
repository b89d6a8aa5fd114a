import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AssignAudienceRule } from '#protocol/audiences/paths';
import type { TempUserRow } from '#protocol/audiences/rule-modules';
import { queryText } from '#protocol/query-text';

/** Rules that assign learning to audiences. */
@Service()
export class AudienceRuleService extends BaseService {
  /** `Flag` tells what is looked for: 1 the number, 2 the name, 3 the e-mail address. */
  getUserTempTableData(
    DomainID: number,
    UserSearch: string,
    Flag: number,
  ): Observable<TempUserRow[]> {
    const query = { DomainID, UserSearch, Flag };
    return this.api.get(queryText(AssignAudienceRule.getUserTempTableData, query));
  }
}
