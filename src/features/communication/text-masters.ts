import { inject } from '@angular/core';
import { CommunicationService } from './communication.service';

/** Requests for masters that have a text in each of the tenant's languages. */
export abstract class TextMasters {
  protected readonly masters = inject(CommunicationService);
  protected abstract readonly paths: { readonly change: string; readonly remove: string };

  GetDomain() {
    return this.masters.GetAllDomain();
  }

  /** The tenant's languages; with tenant 0 those for masters that all tenants share. */
  GetLanguage(domainID: number) {
    return this.masters.GetLanguage(domainID);
  }

  CreateUpdate(record: object) {
    return this.masters.send(this.paths.change, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  Delete(record: object) {
    return this.masters.send(this.paths.remove, record);
  }
}
