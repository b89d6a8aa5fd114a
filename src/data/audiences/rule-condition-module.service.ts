/*
 * Reads the types, modules, events and objects that a rule can be built from, each with one GET
 * for a tenant. The replies are bare arrays rather than tables, and `listOf` is applied to each
 * before callers see it. `RuleConditionService` offers the same four lookups by delegating to this
 * class.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RuleConditionModule } from '#protocol/audiences/paths';
import type {
  ActivityRow,
  AssignmentModuleRow,
  ModuleObjectRow,
  ModuleTypeRow,
} from '#protocol/audiences/rule-modules';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';

/** The modules that rules work with. */
@Service()
export class RuleConditionModuleService extends BaseService {
  getModTypes(Ref_Domain_ID: number): Observable<readonly ModuleTypeRow[]> {
    return this.api
      .get<ModuleTypeRow[]>(queryText(RuleConditionModule.GetModTypes, { Ref_Domain_ID }))
      .pipe(map(listOf));
  }

  /**
   * The type is sent as the key `ModuleType`, and narrows the modules to be listed.
   */
  getModNames(
    Ref_Domain_ID: number,
    ModuleType: string,
  ): Observable<readonly AssignmentModuleRow[]> {
    return this.api
      .get<AssignmentModuleRow[]>(
        queryText(RuleConditionModule.GetModNames, { Ref_Domain_ID, ModuleType }),
      )
      .pipe(map(listOf));
  }

  /**
   * Events are looked up by a module's code, but objects in `getModuleList` by a module's name;
   * both are strings, so the compiler won't notice a mix-up.
   */
  getEventList(Ref_Domain_ID: number, Assignment_Code: string): Observable<readonly ActivityRow[]> {
    const query = { Ref_Domain_ID, Assignment_Code };
    return this.api
      .get<ActivityRow[]>(queryText(RuleConditionModule.GetEventList, query))
      .pipe(map(listOf));
  }

  getModuleList(Ref_Domain_ID: number, ModuleName: string): Observable<readonly ModuleObjectRow[]> {
    const query = { Ref_Domain_ID, ModuleName };
    return this.api
      .get<ModuleObjectRow[]>(queryText(RuleConditionModule.GetModuleListForRuleCondition, query))
      .pipe(map(listOf));
  }
}
