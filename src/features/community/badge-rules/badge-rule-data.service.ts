/*
 * Turns calls about badge rules into requests, with the paths taken from Rules. Reads put their
 * arguments into the query through queryText, and writes post a body. The four lookups for
 * modules, activities and objects go to RuleConditionModuleService instead. The class keeps no
 * data between calls, so callers have to reload their lists after a write.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RuleConditionModuleService } from '#data/audiences/rule-condition-module.service';
import type {
  BadgeConditionBody,
  BadgeConditionDetails,
  BadgeConditionRow,
  BadgeRuleBody,
  BadgeRuleRow,
  BadgeStageMap,
  BadgeStageRow,
  RuleBadgeRow,
  StagedConditionRow,
  TargetUserRow,
  TargetUsersBody,
} from '#protocol/community/badge-rules';
import type { PickerMaster } from '#protocol/community/master-picker';
import { Rules } from '#protocol/community/paths';
import { queryText } from '#protocol/query-text';

/**
 * Identifies a rule. The code goes together with the domain in the requests that use this key,
 * some of which add the code of a badge or a condition.
 */
interface RuleKey {
  readonly Ref_Domain_ID: number;
  readonly Rule_Code: string;
}

/** Requests for badge rules, with their conditions, badges and people. */
@Service()
export class BadgeRuleDataService extends BaseService {
  private readonly modules = inject(RuleConditionModuleService);

  /**
   * The parameter's name is also the name in the query, through the shorthand property. Renaming
   * it would change the request; the same holds for the other reads with such names.
   */
  GetRulesList(Ref_Domain_ID: number): Observable<BadgeRuleRow[]> {
    return this.api.get(queryText(Rules.RuleList, { Ref_Domain_ID }));
  }

  GetBadgeDetails(Rule_Code: string, Ref_Domain_ID: number): Observable<RuleBadgeRow[]> {
    return this.api.get(queryText(Rules.AssignedBadgeDetails, { Ref_Domain_ID, Rule_Code }));
  }

  /**
   * All three arguments go into the query under their own names, MasterNames as the single text
   * that the caller passes.
   */
  GetManadatoryMasterList(
    MasterNames: string,
    Ref_Domain_ID: number,
    UserCode: string,
  ): Observable<PickerMaster[]> {
    const query = { MasterNames, Ref_Domain_ID, UserCode };
    return this.api.get(queryText(Rules.ManadatoryMasterList, query));
  }

  /**
   * The reply is left untyped. The rule editor reads the code of the new rule from it as text.
   */
  AddRulestoDB(rule: BadgeRuleBody): Observable<unknown> {
    return this.api.post(Rules.AddRules, rule);
  }

  /**
   * Takes the same body type as adding does. The editor puts Rule_Code into it to say which rule
   * is meant.
   */
  EditRules(rule: BadgeRuleBody): Observable<unknown> {
    return this.api.post(Rules.EditRules, rule);
  }

  DeleteRules(key: RuleKey): Observable<unknown> {
    return this.api.post(Rules.DelRules, key);
  }

  /**
   * This and the next three methods pass their arguments on by position, so here the parameter
   * names don't reach a query directly.
   */
  ModTypes(domainID: number) {
    return this.modules.getModTypes(domainID);
  }

  ModNames(domainID: number, moduleType: string) {
    return this.modules.getModNames(domainID, moduleType);
  }

  Activities(domainID: number, assignmentCode: string) {
    return this.modules.getEventList(domainID, assignmentCode);
  }

  ListForRules(domainID: number, moduleName: string) {
    return this.modules.getModuleList(domainID, moduleName);
  }

  AddRuleConds(condition: BadgeConditionBody): Observable<unknown> {
    return this.api.post(Rules.RuleConds, condition);
  }

  /**
   * Sends the whole condition with its code, not just the changed fields, so the caller has to
   * merge in newer values beforehand.
   */
  EditRuleConds(
    condition: { readonly RuleCondition_Code: string } & BadgeConditionBody,
  ): Observable<unknown> {
    return this.api.post(Rules.EditRuleCond, condition);
  }

  RuleCondList(Ref_Domain_ID: number, Rule_Code: string): Observable<BadgeConditionRow[]> {
    return this.api.get(queryText(Rules.RuleCondList, { Ref_Domain_ID, Rule_Code }));
  }

  /**
   * Finds a condition by domain and code, without the rule. The reply is a list even for one code,
   * and the conditions form takes its first element.
   */
  RuleConDetails(
    Ref_Domain_ID: number,
    RuleCondition_Code: string,
  ): Observable<BadgeConditionDetails[]> {
    return this.api.get(queryText(Rules.RuleCondDtls, { Ref_Domain_ID, RuleCondition_Code }));
  }

  RemoveRuleCond(key: { readonly RuleCondition_Code: string } & RuleKey): Observable<unknown> {
    // The body is built field by field, so other properties that a caller's object may carry
    // aren't sent. ObjectIDs goes along as an empty text, which callers needn't supply.
    const { Ref_Domain_ID, Rule_Code, RuleCondition_Code } = key;
    const body = { Rule_Code, RuleCondition_Code, Ref_Domain_ID, ObjectIDs: '' };
    return this.api.post(Rules.RmvRuleCond, body);
  }

  BadgeList(Ref_Domain_ID: number): Observable<RuleBadgeRow[]> {
    return this.api.get(queryText(Rules.BadgesList, { Ref_Domain_ID }));
  }

  BadgeStageList(Ref_Domain_ID: number, Badge_Code: string): Observable<BadgeStageRow[]> {
    return this.api.get(queryText(Rules.BadgeStageList, { Ref_Domain_ID, Badge_Code }));
  }

  /**
   * Assigning and RemoveBadge take the same key: the badge together with the rule and its domain.
   */
  AssignBadge(key: { readonly Badge_Code: string } & RuleKey): Observable<unknown> {
    return this.api.post(Rules.AssignBadge, key);
  }

  /**
   * Takes the same arguments as RuleCondList but uses a path of its own and returns rows of
   * another type.
   */
  RuleCondListForProg(Ref_Domain_ID: number, Rule_Code: string): Observable<StagedConditionRow[]> {
    return this.api.get(queryText(Rules.RuleCondListForProg, { Ref_Domain_ID, Rule_Code }));
  }

  MapBadgeStageToRCond(map: BadgeStageMap): Observable<unknown> {
    return this.api.post(Rules.RuleCondBSMap, map);
  }

  ManageTargetUsers(target: TargetUsersBody): Observable<unknown> {
    return this.api.post(Rules.ManageTargetUsers, target);
  }

  GetTargetUsers(Ref_Domain_ID: number, Rule_Code: string): Observable<TargetUserRow[]> {
    return this.api.get(queryText(Rules.TargetUserList, { Ref_Domain_ID, Rule_Code }));
  }

  GetSpecificUsers(Ref_Domain_ID: number, Rule_Code: string): Observable<TargetUserRow[]> {
    return this.api.get(queryText(Rules.SpecificUserList, { Ref_Domain_ID, Rule_Code }));
  }

  /**
   * The id of the target user entry may be a number or a text, and it is posted in whichever form
   * it was given.
   */
  DelTargetUsers(key: {
    readonly Rule_Code: string;
    readonly Ref_Domain_ID: number;
    readonly Ref_BadgeRuleTargetUser_ID: number | string;
  }): Observable<unknown> {
    return this.api.post(Rules.RmvTargetUsers, key);
  }

  RemoveBadge(key: { readonly Badge_Code: string } & RuleKey): Observable<unknown> {
    return this.api.post(Rules.RmvAssignedBadge, key);
  }

  /**
   * Needs both the stage and the condition, besides the rule and the domain, because the stage is
   * taken off one condition.
   */
  RemoveBadgeStage(key: {
    readonly BadgeStageDetails_Code: string;
    readonly RuleCondition_Code: string;
    readonly Rule_Code: string;
    readonly Ref_Domain_ID: number;
  }): Observable<unknown> {
    return this.api.post(Rules.RmvBSfromRuleCond, key);
  }

  /**
   * Accepts any record and posts it unchanged, so the compiler checks neither the names nor the
   * values of its fields.
   */
  AddBadges(badge: Readonly<Record<string, unknown>>): Observable<unknown> {
    return this.api.post(Rules.AddBadges, badge);
  }

  /**
   * The flag is fixed, so callers choose only the domain. The reply is untyped and must be
   * narrowed before use.
   */
  GetBadgeType(Ref_Domain_ID: number): Observable<unknown> {
    return this.api.get(queryText(Rules.BadgeType, { Ref_Domain_ID, Flag: 'ALL' }));
  }
}
