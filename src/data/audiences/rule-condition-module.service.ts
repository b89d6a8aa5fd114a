import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RuleConditionModule } from '#protocol/audiences/paths';
import type { AssignmentModuleRow, ModuleTypeRow } from '#protocol/audiences/rule-modules';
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
}
