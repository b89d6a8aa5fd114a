/*
 * Sends the requests behind the audience rules through the inherited `api` and keeps no state of
 * its own. Lookups by domain put their parameters into the query text of a path, while methods
 * that take a `body` post it unchanged and unchecked. Replies typed `unknown` are left to the
 * caller to interpret. Conditions and module names come from `RuleConditionService`, so this class
 * only passes those calls on.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { AssignAudienceRule } from '#protocol/audiences/paths';
import type {
  AssignmentModuleRow,
  ModuleTypeRow,
  TempUserRow,
} from '#protocol/audiences/rule-modules';
import type {
  AudienceRuleRow,
  ProgressiveFilter,
  RuleAudience,
  TargetedAudience,
} from '#protocol/audiences/rules';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { RuleConditionService } from '#data/audiences/rule-condition.service';

/** Requests for rules that assign learning to audiences. */
@Service()
export class AudienceRuleService extends BaseService {
  private readonly conditionService = inject(RuleConditionService);

  GetRulesList(Ref_Domain_ID: number): Observable<AudienceRuleRow[]> {
    // The reply is passed on as it came, without the `listOf` step that `getAudienceRule` has, so
    // callers get whatever the server sent in place of a list.
    return this.api.get(queryText(AssignAudienceRule.RuleList, { Ref_Domain_ID }));
  }

  /** Saves or deletes a rule, as the body's `Task` says. */
  AddAudienceRule(body: object): Observable<unknown> {
    return this.api.post(AssignAudienceRule.AddAudienceRule, body);
  }

  /**
   * The path alone selects this deletion, whereas `AddAudienceRule` can delete as well, depending
   * on its body.
   */
  DeleteAudienceRule(body: object): Observable<unknown> {
    return this.api.post(AssignAudienceRule.RemoveAudienceRules, body);
  }

  getAudienceRule(Ref_Domain_ID: number): Observable<readonly RuleAudience[]> {
    // The type argument is a promise to the compiler only; no field of the rows is checked at run
    // time.
    return this.api
      .get<RuleAudience[]>(queryText(AssignAudienceRule.AssignAudienceRuleList, { Ref_Domain_ID }))
      .pipe(map(listOf));
  }

  getAudienceRuleConditionsList(domainID: number): Observable<readonly RuleCondition[]> {
    return this.conditionService.getRuleConditionList(domainID);
  }

  /**
   * Gives the same conditions as `getAudienceRuleConditionsList`, so a change there changes both
   * lists.
   */
  getUserSideModuleList(domainID: number): Observable<readonly RuleCondition[]> {
    return this.getAudienceRuleConditionsList(domainID);
  }

  getModTypes(domainID: number): Observable<readonly ModuleTypeRow[]> {
    return this.conditionService.getModTypes(domainID);
  }

  getModNames(domainID: number, type: string): Observable<readonly AssignmentModuleRow[]> {
    return this.conditionService.getModNames(domainID, type);
  }

  getProgressiveFilterList(): Observable<readonly ProgressiveFilter[]> {
    return this.api
      .get<ProgressiveFilter[]>(AssignAudienceRule.ProgressiveFilterList)
      .pipe(map(listOf));
  }

  getTargetedAudienceData(body: object): Observable<readonly TargetedAudience[]> {
    // This is a read although it posts: the criteria travel in the body instead of the query text.
    return this.api
      .post<TargetedAudience[]>(AssignAudienceRule.GetTargetedAudienceData, body)
      .pipe(map(listOf));
  }

  assignRuleTargetAudience(body: object): Observable<unknown> {
    return this.api.post(AssignAudienceRule.AssignRuleTargetAudience, body);
  }

  delAssignent(body: object): Observable<unknown> {
    return this.api.post(AssignAudienceRule.DeleteAssignment, body);
  }

  AddPoints(body: object): Observable<unknown> {
    return this.api.post(AssignAudienceRule.AddPoints, body);
  }

  /**
   * Searches the temporary user table. `Flag` says by what: 1 for the number, 2 for the name, 3 for
   * the e-mail address.
   */
  getUserTempTableData(
    DomainID: number,
    UserSearch: string,
    Flag: number,
  ): Observable<TempUserRow[]> {
    // The shorthand makes the parameter names the keys of the query, capitals included, so
    // renaming a parameter here changes what is sent.
    const query = { DomainID, UserSearch, Flag };
    return this.api.get(queryText(AssignAudienceRule.getUserTempTableData, query));
  }
}
