import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Keys in texts, and the languages in which they have values. */
@Service()
export class TemplateKeysService {
  private readonly masters = inject(CommunicationService);

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  /** Of tenant 0 those of keys for all. */
  GetLanguage(domainID: number) {
    return this.masters.GetLanguage(domainID);
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateTemplateKeys, record);
  }

  /** The list of the keys’ own page has their values too. */
  GetGridData(domainID: number, isList = false) {
    return this.masters.GetTemplateKeys(domainID, isList);
  }

  /** The record names them all, joined by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteTemplateKeys, record);
  }
}
