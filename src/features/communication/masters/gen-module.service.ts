import { inject, Service } from '@angular/core';
import { Communication } from '#protocol/communication/paths';
import { CommunicationService } from '../communication.service';

/** Requests for modules, and for the kinds under which they can be bought. */
@Service()
export class GenModuleService {
  private readonly masters = inject(CommunicationService);

  GetGridData() {
    return this.masters.GetGenModules();
  }

  GetModule() {
    return this.masters.GetModule();
  }

  CreateUpdate(record: object) {
    return this.masters.send(Communication.CreateUpdateModule, record);
  }

  /** Deletes entries, whose codes the record joins by ",". */
  Delete(record: object) {
    return this.masters.send(Communication.DeleteModule, record);
  }
}
