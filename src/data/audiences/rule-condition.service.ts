/*
 * Reads and changes rule conditions and the events mapped to them. Lookups of modules are
 * delegated to `RuleConditionModuleService`, so their requests are defined in one place, while
 * conditions and mappings are requested here. Changes are POSTs whose bodies the caller builds
 * whole. Nothing is reloaded after a change: a caller who shows a list has to ask for it again.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { withoutNulls } from '#core/without-nulls';
import { type ConditionDetailsRow, readConditionDetails } from '#protocol/audiences/conditions';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { AssignAudienceRule, RuleConditionModule } from '#protocol/audiences/paths';
import type {
  ActivityRow,
  AssignmentModuleRow,
  ModuleObjectRow,
  ModuleTypeRow,
} from '#protocol/audiences/rule-modules';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { RuleConditionModuleService } from './rule-condition-module.service';

/** The conditions of rules that assign something by themselves, such as at a sign-in. */
@Service()
export class RuleConditionService extends BaseService {
  private readonly modules = inject(RuleConditionModuleService);

  getModTypes(domainID: number): Observable<readonly ModuleTypeRow[]> {
    return this.modules.getModTypes(domainID);
  }

  getModNames(domainID: number, type: string): Observable<readonly AssignmentModuleRow[]> {
    return this.modules.getModNames(domainID, type);
  }

  getEventList(domainID: number, moduleCode: string): Observable<readonly ActivityRow[]> {
    return this.modules.getEventList(domainID, moduleCode);
  }

  /**
   * Forwards to `getModuleList`, which goes by a shorter name in the other service.
   */
  getModuleListForRuleCondition(
    domainID: number,
    moduleName: string,
  ): Observable<readonly ModuleObjectRow[]> {
    return this.modules.getModuleList(domainID, moduleName);
  }

  /**
   * This path comes from `AssignAudienceRule`, unlike the others here, which belong to
   * `RuleConditionModule`.
   */
  getRuleConditionList(Ref_Domain_ID: number): Observable<readonly RuleCondition[]> {
    const query = { Ref_Domain_ID };
    return this.api
      .get<RuleCondition[]>(queryText(AssignAudienceRule.AssignAudienceRulesCondition, query))
      .pipe(map(listOf));
  }

  addRuleConditionName(body: object): Observable<unknown> {
    return this.api.post(RuleConditionModule.AddRuleCondition, body);
  }

  delRuleConditionName(body: object): Observable<unknown> {
    return this.api.post(RuleConditionModule.DelRuleCondition, body);
  }

  /**
   * Serves removal as well, through `delRuleConditionEventMap`, so a change to this request
   * affects both. The body's `Flag` must therefore be set by the caller.
   */
  addRuleConditionEventMap(body: object): Observable<unknown> {
    return this.api.post(RuleConditionModule.AddRuleConditionEventMapping, body);
  }

  /** Removes an event from a rule, by the same request with another `Flag` in its body. */
  delRuleConditionEventMap(body: object): Observable<unknown> {
    return this.addRuleConditionEventMap(body);
  }

  /**
   * The rule's code comes first and the tenant second, the reverse of the module lookups above.
   */
  getRuleConditionEventList(
    Rule_Condition_Code: string,
    Ref_Domain_ID: number,
  ): Observable<readonly ConditionDetailsRow[]> {
    const query = { Rule_Condition_Code, Ref_Domain_ID };
    // The reply is taken as unknown because `readConditionDetails` has to give it its shape;
    // `withoutNulls` then works on those rows, not on the raw reply.
    return this.api
      .get<unknown>(queryText(RuleConditionModule.GetRuleConditionsDetails, query))
      .pipe(map((reply) => withoutNulls(readConditionDetails(reply))));
  }
}
