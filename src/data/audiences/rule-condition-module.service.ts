import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RuleConditionModule } from '#protocol/audiences/paths';
import type {
  ActivityRow,
  AssignmentModuleRow,
  ModuleObjectRow,
  ModuleTypeRow,
} from '#protocol/audiences/rule-modules';
import { queryText } from '#protocol/query-text';

/** The modules that rules work with. */
@Service()
export class RuleConditionModuleService extends BaseService {
  getModTypes(Ref_Domain_ID: number): Observable<ModuleTypeRow[]> {
    return this.api.get(queryText(RuleConditionModule.GetModTypes, { Ref_Domain_ID }));
  }

  getModNames(Ref_Domain_ID: number, ModuleType: string): Observable<AssignmentModuleRow[]> {
    return this.api.get(queryText(RuleConditionModule.GetModNames, { Ref_Domain_ID, ModuleType }));
  }

  getEventList(Ref_Domain_ID: number, Assignment_Code: string): Observable<ActivityRow[]> {
    const query = { Ref_Domain_ID, Assignment_Code };
    return this.api.get(queryText(RuleConditionModule.GetEventList, query));
  }

  getModuleList(Ref_Domain_ID: number, ModuleName: string): Observable<ModuleObjectRow[]> {
    const query = { Ref_Domain_ID, ModuleName };
    return this.api.get(queryText(RuleConditionModule.GetModuleListForRuleCondition, query));
  }
}
