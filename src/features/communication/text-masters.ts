import { inject } from '@angular/core';
import { CommunicationService } from './communication.service';

/** Masters with a text in each of a tenant's languages. */
export abstract class TextMasters {
  protected readonly masters = inject(CommunicationService);
  protected abstract readonly paths: { readonly change: string; readonly remove: string };

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  /** Of tenant 0 those of masters for all. */
  GetLanguage(domainID: number) {
    return this.masters.GetLanguage(domainID);
  }

  CreateUpdate(record: object) {
    return this.masters.send(this.paths.change, record);
  }

  /** The record names them all, joined by ",". */
  Delete(record: object) {
    return this.masters.send(this.paths.remove, record);
  }
}
