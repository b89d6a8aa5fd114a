import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { AssignAudienceRule } from '#protocol/audiences/paths';
import { queryText } from '#protocol/query-text';

/** What leads to an assignment, such as a sign-in. */
@Service()
export class RuleConditionService extends BaseService {
  getRuleConditionList(Ref_Domain_ID: number): Observable<RuleCondition[]> {
    const query = { Ref_Domain_ID };
    return this.api.get(queryText(AssignAudienceRule.AssignAudienceRulesCondition, query));
  }
}
