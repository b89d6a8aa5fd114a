import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { DomainSwitchRecord, SwitchCategory } from '#protocol/tenants/domain-setting';
import { domainSwitch } from '#protocol/tenants/paths';
import type { ControlTypeRow } from '#protocol/users/definitions';
import { addModifyUserFields } from '#protocol/users/paths';

@Service()
export class AddModifySwitchService extends BaseService {
  getCategories(): Observable<SwitchCategory[]> {
    return this.api.get(domainSwitch.getCategory);
  }

  getControlType(): Observable<ControlTypeRow[]> {
    return this.api.get(addModifyUserFields.getControlType);
  }

  addSwitch(record: DomainSwitchRecord): Observable<unknown> {
    return this.api.post(domainSwitch.addModifyDomainSwitch, record);
  }
}
