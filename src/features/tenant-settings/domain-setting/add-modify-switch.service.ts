import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { queryText } from '#protocol/query-text';
import {
  domainSwitch,
  type DomainSwitchRecord,
  type SwitchCategory,
} from '#protocol/tenant-settings/domain-setting';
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

  uploadFile(
    DomainID: number,
    ModuleName: string,
    Ref_User_Id: number,
    form: FormData,
  ): Observable<UploadReply | null> {
    const query = { DomainID, ModuleName, Ref_User_Id };
    return this.api.post(queryText(classroomTrainingModuleKeys.saveFile, query), form);
  }
}
